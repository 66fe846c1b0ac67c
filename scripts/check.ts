// npm run check [-- src/features/plans demo/]
// Everything that needs no browser; with paths, only the tests under them, and those that hold the project's lists.
// The slow tests wait for the quick checks, so that a slip is known in seconds.
import { runStaticChecks } from './steps/run-static-checks';
import { runStep } from './steps/run-step';

// A new field, page or right fails in these, wherever it lies.
const LISTS = [
  'demo/schema/known-names.test.ts',
  'scripts/sidebar-entries.test.ts',
  'src/app/routes/who-may-go-where.test.ts',
];

const given = process.argv.slice(2);
const paths = (given.length > 0 ? [...LISTS, ...given] : []).map((path) => JSON.stringify(path));

// The walk through every screen belongs with the crawl.
const tests = `vitest run --passWithNoTests --exclude e2e/crawl/left-screens.test.ts ${paths.join(' ')}`;

const hasPassed = (await runStaticChecks()).every(Boolean) && (await runStep('tests', tests));
process.exitCode = hasPassed ? 0 : 1;
