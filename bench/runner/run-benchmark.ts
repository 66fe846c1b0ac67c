import { type Figure, verdictOf } from './figure';

interface Benchmark {
  measure: () => Figure[] | Promise<Figure[]>;
}

const benchmarks = import.meta.glob<Benchmark>('../*.bench.{ts,tsx}');

// Not awaited at the top level: the benchmarks' chunks may import this one, and would wait for it for ever.
run(process.argv[2] ?? '').catch((failure: unknown) => {
  console.error(failure);
  process.exitCode = 1;
});

async function run(file: string): Promise<void> {
  const benchmark = await benchmarks[`../${file}`]?.();
  if (!benchmark) throw new Error(`There is no benchmark ${file}`);

  for (const figure of await benchmark.measure()) {
    const { name, value, budget, unit } = figure;
    const verdict = verdictOf(figure);
    if (verdict !== 'ok') process.exitCode = 1;

    const shown = Number(value.toPrecision(3));
    console.log(`${verdict.padEnd(4)}  ${name}: ${shown} ${unit} (budget ${budget})`);
  }
}
