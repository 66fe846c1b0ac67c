// npm run check [-- src/features/plans demo/]
// Everything that needs no browser; with paths, only the tests under them.
// The slow tests wait for the quick checks, so that a slip is known in seconds.
import { runStaticChecks } from './steps/run-static-checks';
import { runStep } from './steps/run-step';

const paths = process.argv.slice(2).map((path) => JSON.stringify(path));

// The walk through every screen belongs with the crawl.
const tests = `vitest run --passWithNoTests --exclude e2e/crawl/left-screens.test.ts ${paths.join(' ')}`;

const hasPassed = (await runStaticChecks()).every(Boolean) && (await runStep('tests', tests));
process.exitCode = hasPassed ? 0 : 1;
