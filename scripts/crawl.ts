// npm run crawl -- job-sites 'customers.show$' /browse/users/5 [--as driver] [--requests] [--dark] [--axe] [--no-shots]
//   [--mode all | seeded,empty,hostile,failing,dropping,users,opened,masked] [--workers 2]
import { parseArgs } from 'node:util';
import { runStep } from './steps/run-step';

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    as: { type: 'string' },
    requests: { type: 'boolean' },
    dark: { type: 'boolean' },
    axe: { type: 'boolean' },
    mode: { type: 'string', default: 'seeded' },
    'no-shots': { type: 'boolean' },
    workers: { type: 'string' },
  },
});

process.env.CRAWL_OPTIONS = JSON.stringify({
  targets: positionals,
  modes: values.mode === 'all' ? undefined : values.mode.split(','),
  user: values.as,
  isDark: values.dark,
  isStrictAboutAccessibility: values.axe,
  savesScreenshots: !values['no-shots'],
  printsRequests: values.requests,
  hasOwnReport: true,
});

// Each worker starts a browser and seeds a company, which a few screens do not repay.
const workers = values.workers ?? (positionals.length > 0 ? '1' : '50%');
const options = `--project crawl --workers ${workers} --retries 0 --reporter ./e2e/crawl/crawl-report.ts`;

const hasPassed = await runStep('crawl', `playwright test ${options}`, { isQuiet: false });
process.exitCode = hasPassed ? 0 : 1;
