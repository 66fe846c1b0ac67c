// npm run crawl -- job-sites 'customers.show$' /browse/users/5 [--as driver] [--dark] [--axe] [--no-shots]
//   [--mode all | seeded,empty,hostile,failing,dropping,users,opened]
import { parseArgs } from 'node:util';
import { runStep } from './steps/run-step';

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    as: { type: 'string' },
    dark: { type: 'boolean' },
    axe: { type: 'boolean' },
    mode: { type: 'string', default: 'seeded' },
    'no-shots': { type: 'boolean' },
  },
});

process.env.CRAWL_OPTIONS = JSON.stringify({
  targets: positionals,
  modes: values.mode === 'all' ? undefined : values.mode.split(','),
  user: values.as,
  isDark: values.dark,
  isStrictAboutAccessibility: values.axe,
  savesScreenshots: !values['no-shots'],
});

const hasPassed = await runStep('crawl', 'playwright test e2e/crawl/', { isQuiet: false });
process.exitCode = hasPassed ? 0 : 1;
