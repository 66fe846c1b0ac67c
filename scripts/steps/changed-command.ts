import { availableParallelism } from 'node:os';

/** Runs the crawl's mode "changed", which needs no browser. `workers` is a number, or a share of the processors. */
export function changedCommand(workers: string): string {
  const share = workers.endsWith('%') ? (parseInt(workers) / 100) * availableParallelism() : Number(workers);

  return `CRAWL_WORKERS=${Math.max(1, Math.floor(share))} vitest run --config e2e/crawl/changed/vitest.config.ts`;
}
