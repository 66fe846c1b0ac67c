/** The middle time of several runs, after one that warms the code up. */
export async function medianMs(work: () => unknown, runs = 7): Promise<number> {
  await work();

  const times: number[] = [];
  while (times.length < runs) {
    const startedAt = performance.now();
    await work();
    times.push(performance.now() - startedAt);
  }
  return times.toSorted((a, b) => a - b)[Math.floor(runs / 2)] ?? Number.NaN;
}

/** The heap in use after a full collection. */
export function heapBytes(): number {
  // Twice, since the first may only finish a collection that was under way, and keep what died during it.
  globalThis.gc?.();
  globalThis.gc?.();
  return process.memoryUsage().heapUsed;
}
