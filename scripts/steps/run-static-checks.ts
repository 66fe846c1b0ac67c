import { runStep } from './run-step';

/** Side by side. Answers whether each passed. */
export function runStaticChecks(): Promise<boolean[]> {
  return Promise.all([
    runStep('types', 'tsc'),
    runStep('lint', 'oxlint --type-aware --deny-warnings'),
    runStep('features', 'node scripts/run.mjs scripts/check-features.ts'),
    runStep('format', 'oxfmt --check'),
    runStep('unused code', 'knip'),
  ]);
}
