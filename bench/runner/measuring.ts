/** The middle time of several runs, after one that warms the code up. */
export async function medianMs(work: () => unknown, runs = 7): Promise<number> {
  await work();

  const times: number[] = [];
  while (times.length < runs) {
    const startedAt = performance.now();
    await work();
    times.push(performance.now() - startedAt);
  }
  return median(times);
}

/** The processor time of `work` against that of `baseline`. They take turns, so a busy moment slows both alike. */
export function timeRatio(work: () => unknown, baseline: () => unknown, runs = 15): number {
  const time = (run: () => unknown) => {
    const before = process.cpuUsage();
    run();
    const { user, system } = process.cpuUsage(before);
    return user + system;
  };

  time(work);
  return median(Array.from({ length: runs }, () => time(work) / time(baseline)));
}

/**
 * The heap that one result of `make` keeps. Call it before any other measuring: garbage of earlier work that is freed
 * meanwhile would be taken off. For the same reason every result is kept to the end, and the first only warms up.
 */
export function retainedBytes(make: () => unknown, runs = 3): number {
  const kept = [make()];
  const sizes: number[] = [];

  while (kept.length <= runs) {
    const before = heapBytes();
    kept.push(make());
    sizes.push(heapBytes() - before);
  }
  return median(sizes);
}

function heapBytes(): number {
  if (!globalThis.gc) throw new Error('Measuring the heap needs node --expose-gc');

  // Twice, since the first may only finish a collection that was under way, and keep what died during it.
  globalThis.gc();
  globalThis.gc();
  return process.memoryUsage().heapUsed;
}

function median(values: readonly number[]): number {
  return values.toSorted((a, b) => a - b)[values.length >> 1] ?? Number.NaN;
}
