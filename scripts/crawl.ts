// npm run crawl -- job-sites 'customers.show$' /browse/users/5 [--as driver] [--requests] [--dark] [--axe] [--no-shots]
//   [--times] [--mode all | seeded,empty,hostile,dirty,failing,dropping,users,opened,masked,translated,changed,elsewhere,sides] [--workers 2] [--seed 2]
import { parseArgs } from 'node:util';
import { COMPARING_MODES, comparedCommand } from './steps/compared-command';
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
    times: { type: 'boolean' },
    workers: { type: 'string' },
    seed: { type: 'string' },
  },
});

const modes = values.mode === 'all' ? undefined : values.mode.split(',');

process.env.CRAWL_OPTIONS = JSON.stringify({
  targets: positionals,
  modes,
  user: values.as,
  seed: values.seed,
  isDark: values.dark,
  isStrictAboutAccessibility: values.axe,
  savesScreenshots: !values['no-shots'],
  printsRequests: values.requests,
  printsTimes: values.times,
  hasOwnReport: true,
});

// Each worker starts a browser and seeds a company, which a few screens do not repay.
const workers = values.workers ?? (positionals.length > 0 ? '1' : '50%');
const options = `--project crawl --workers ${workers} --retries 0 --reporter ./e2e/crawl/crawl-report.ts`;

const comparing = modes
  ? [...COMPARING_MODES, 'sides'].filter((mode) => modes.includes(mode))
  : COMPARING_MODES;
const needsBrowser = !modes || modes.length > comparing.length;
const hasPassed = [
  !needsBrowser || (await runStep('crawl', `playwright test ${options}`, { isQuiet: false })),
  comparing.length === 0 ||
    (await runStep('compared', `${comparedCommand(comparing, workers)} --reporter=verbose`, {
      isQuiet: false,
    })),
];
process.exitCode = hasPassed.every(Boolean) ? 0 : 1;
