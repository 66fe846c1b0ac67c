import type { Figure } from './figure';

interface Benchmark {
  measure: () => Figure[] | Promise<Figure[]>;
}

const benchmarks = Object.entries(import.meta.glob<Benchmark>('../*.bench.{ts,tsx}'));
const wanted = process.argv.slice(2);
const chosen = benchmarks.filter(
  ([path]) => wanted.length === 0 || wanted.some((name) => path.includes(name)),
);

// Not awaited at the top level: the benchmarks' chunks may import this one, and would wait for it for ever.
runAll().catch((failure: unknown) => {
  console.error(failure);
  process.exitCode = 1;
});

async function runAll(): Promise<void> {
  if (chosen.length === 0) throw new Error(`No benchmark is named ${wanted.join(' or ')}`);

  for (const [, load] of chosen) {
    const { measure } = await load();

    for (const { name, value, budget, unit } of await measure()) {
      const isWithinBudget = value <= budget;
      if (!isWithinBudget) process.exitCode = 1;

      const shown = Number(value.toPrecision(3));
      console.log(`${isWithinBudget ? 'ok  ' : 'OVER'}  ${name}: ${shown} ${unit} (budget ${budget})`);
    }
  }
}
