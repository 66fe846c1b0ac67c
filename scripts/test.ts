// npm test [-- checks tests journeys crawl compared]
// Runs these suites one after another, also after a failure, and ends with the totals of all. Without a name: the first three.
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { COMPARING_MODES, comparedCommand } from './steps/compared-command';
import { runStaticChecks } from './steps/run-static-checks';
import { runStep } from './steps/run-step';

interface Totals {
  passed: number;
  failed: number;
}

interface VitestReport {
  numPassedTests: number;
  numFailedTests: number;
  testResults: readonly {
    /** A test that passed at its second try keeps the messages of its first. */
    assertionResults: readonly { fullName: string; status: string; failureMessages: readonly string[] }[];
  }[];
}

mkdirSync('.output', { recursive: true });
const reports = mkdtempSync('.output/reports-');

const suites: Record<string, () => Promise<Totals>> = {
  checks: async () => {
    // Vite runs this script, and has set NODE_ENV to "development". Otherwise, `dist` would be a development build.
    const env = { NODE_ENV: 'production' };
    const steps = [...(await runStaticChecks()), await runStep('build', 'npm run -s build', { env })];
    return { passed: 0, failed: steps.filter((hasPassed) => !hasPassed).length };
  },
  tests: () => runInVitest('tests', `vitest run ${process.env.CI ? '' : '--maxWorkers=50%'}`),
  journeys: () => runInBrowser('journeys', '50%'),
  crawl: () => runInBrowser('crawl', '75%'),
  compared: () => runInVitest('compared', comparedCommand(COMPARING_MODES, '50%')),
};

const named = process.argv.slice(2);
const unknown = named.filter((name) => !(name in suites));
if (unknown.length > 0) throw new Error(`No such suite: ${unknown.join(', ')}`);

const wanted = named.length > 0 ? named : ['checks', 'tests', 'journeys'];
const totals: Totals[] = [];
for (const [name, run] of Object.entries(suites)) if (wanted.includes(name)) totals.push(await run());
rmSync(reports, { recursive: true });

const sum = (key: keyof Totals) => totals.reduce((total, entry) => total + entry[key], 0);
console.log(`${sum('passed')} passed, ${sum('failed')} failed`);
process.exitCode = sum('failed') === 0 ? 0 : 1;

function runInVitest(name: string, command: string): Promise<Totals> {
  return runSuite(
    name,
    `${command} --reporter=dot --reporter=json --outputFile=${reports}/${name}.json`,
    (report: VitestReport) => {
      for (const { fullName, status, failureMessages } of report.testResults.flatMap(
        ({ assertionResults }) => assertionResults,
      ))
        if (status === 'passed' && failureMessages[0])
          console.log(`flaky: ${fullName}\n${failureMessages[0]}`);

      return { passed: report.numPassedTests, failed: report.numFailedTests };
    },
  );
}

function runInBrowser(project: string, workers: string): Promise<Totals> {
  process.env.PLAYWRIGHT_JSON_OUTPUT_FILE = `${reports}/${project}.json`;

  return runSuite(
    project,
    `playwright test --project=${project} --workers=${workers} --reporter=dot,json --output=test-results/${project}`,
    ({ stats }: { stats: { expected: number; flaky: number; unexpected: number } }) => ({
      passed: stats.expected + stats.flaky,
      failed: stats.unexpected,
    }),
  );
}

async function runSuite<Report>(
  name: string,
  command: string,
  count: (report: Report) => Totals,
): Promise<Totals> {
  const hasPassed = await runStep(name, command, { isQuiet: false });

  const file = `${reports}/${name}.json`;
  const { passed, failed } = existsSync(file)
    ? count(JSON.parse(readFileSync(file, 'utf8')))
    : { passed: 0, failed: 0 };

  // A runner can fail outside any test, for example on a file that does not load.
  return { passed, failed: hasPassed ? failed : Math.max(failed, 1) };
}
