import { runStep } from './run-step';

/** Side by side. Answers whether each passed. */
export function runStaticChecks(): Promise<boolean[]> {
  return Promise.all([
    runStep('types', 'tsc'),
    runStep('lint', 'npm run -s lint'),
    runStep('format', 'oxfmt --check'),
    runStep('unused code', 'knip'),
  ]);
}
