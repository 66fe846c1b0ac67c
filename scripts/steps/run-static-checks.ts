import { runStep } from './run-step';

// The compiler and the linter are Go programs. On many threads they do the same work twice, for little gain in time.
const FRUGAL = { GOMAXPROCS: '2', GOGC: '300' };

/** Side by side. Returns whether each passed. */
export function runStaticChecks(): Promise<boolean[]> {
  return Promise.all([
    runStep('types', 'tsc', { env: FRUGAL }),
    runStep('lint', 'oxlint --type-aware --deny-warnings --threads 2', { env: FRUGAL }),
    runStep('features', 'node scripts/run.mjs scripts/check-features.ts'),
    runStep('format', 'oxfmt --check'),
    runStep('unused code', 'knip --no-config-hints'),
    runStep('unreached code', 'node scripts/run.mjs scripts/unreached.ts'),
  ]);
}
