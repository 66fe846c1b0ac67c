import { availableParallelism } from 'node:os';

/** The modes of the crawl that compare what two clients show. They need no browser. */
export const COMPARING_MODES = ['changed', 'elsewhere'];

/** `workers` is a number, or a share of the processors. */
export function comparedCommand(modes: readonly string[], workers: string): string {
  const share = workers.endsWith('%') ? (parseInt(workers) / 100) * availableParallelism() : Number(workers);
  const files = modes.map((mode) => `${mode}.crawl`).join(' ');

  return `CRAWL_WORKERS=${Math.max(1, Math.floor(share))} vitest run ${files} --config e2e/crawl/compared/vitest.config.ts`;
}
