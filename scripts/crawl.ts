// npm run crawl -- job-sites 'customers.show$' /browse/users/5 [--as driver] [--dark] [--axe] [--no-shots]
import { parseArgs } from 'node:util';
import { runStep } from './steps/run-step';

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    as: { type: 'string' },
    dark: { type: 'boolean' },
    axe: { type: 'boolean' },
    'no-shots': { type: 'boolean' },
  },
});

process.env.CRAWL_OPTIONS = JSON.stringify({
  targets: positionals,
  user: values.as,
  isDark: values.dark,
  checksAccessibility: values.axe,
  savesScreenshots: !values['no-shots'],
});

const hasPassed = await runStep('crawl', 'playwright test e2e/crawl/crawl.e2e.ts', { isQuiet: false });
process.exitCode = hasPassed ? 0 : 1;
