// Everything that needs no browser. The slow tests wait for the quick checks, so that a slip is known in seconds.
import { runStaticChecks } from './steps/run-static-checks';
import { runStep } from './steps/run-step';

// The walk through every screen belongs with the crawl, in `npm test`.
const TESTS = 'vitest run --exclude e2e/crawl/left-screens.test.ts';

const hasPassed = (await runStaticChecks()).every(Boolean) && (await runStep('tests', TESTS));
process.exitCode = hasPassed ? 0 : 1;
