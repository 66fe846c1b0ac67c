// Wherever the reader's device is, a screen asks for the same and says the same.
import type { Zone } from '@lib/dates/zone';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { freezeTime } from '@testing/platform-app';
import { seededCompany } from '@testing/seeded-company';
import { expect, it, vi } from 'vitest';
import { crawlOptions } from '../crawl-options';
import { planVisit, type Visit } from '../plan-visit';
import { closeAll, openClient } from './clients';
import { without } from './read-screen';
import { screensOfWorker } from './screens-of-worker';

/** Noon at the demo company, on the day that has 25 hours there. It is the same day for all. */
const NOW = new Date('2026-11-01T18:00:12.345Z');
/** No work takes place in these zones, so each device has to name the zone of every time. */
const DEVICES = ['America/Halifax', 'America/Los_Angeles'] as const;

/** The screens that show days or take typed times. A whole run opens only these. */
const OF_WORK =
  /(^|\.)(board|crew-schedule|crew-calendar|driver-days|equipment-movement-requirements|job-production-plans|lineups|now|shifts|time-cards|time-sheets|time-off|unavailabilities)(\.|$)/;
const DELETES = /\.(destroy|delete)$/;
const isWholeRun = !crawlOptions.modes && !crawlOptions.targets?.length;

const MOST_LINES = 25;
/** Without one, a request says nothing of whose clock holds, and a cache may spare it to one of the two. */
const DAY = /\d{4}-\d\d-\d\d/;
const INSTANT = /\d{4}-\d\d-\d\dT\d\d:\d\d(:\d\d(\.\d+)?)?(Z|[+-]\d\d:?\d\d)/g;
/** A record is made on its reader's day, not on that of a place. */
const RECORDED = /filter\[created-at-(min|max)\]=[^&]*/g;

const company = seededCompany(NOW);

/** A time of no place, such as that of a comment, is rightly told by the reader's clock. Here all readers have one. */
class SharedOwnTimes extends DateTimeFormatter {
  override zoneFor(timeZone: Zone = 'utc'): Zone {
    return super.zoneFor(timeZone);
  }
}

const screens = screensOfWorker(
  company,
  (name) => !DELETES.test(name) && (!isWholeRun || OF_WORK.test(name)),
);

for (const screen of screens) {
  it(`elsewhere: ${screen.name}`, { timeout: 600_000 }, async () => {
    const visit = planVisit(screen, company.db, company.crawlHints);
    const { address } = visit;
    const [east, west] = [await visitFrom(DEVICES[0], visit), await visitFrom(DEVICES[1], visit)];

    const differences = [...report(east, west, '-'), ...report(west, east, '+')];
    if (differences.length > 0) expect.fail([address, ...differences].join('\n'));
  });
}

async function visitFrom(zone: string, { address, hint }: Visit): Promise<string[]> {
  vi.stubEnv('TZ', zone);
  freezeTime(NOW);
  const client = await openClient({
    address,
    company,
    provide: (app) => app.provide(DateTimeFormatter, () => new SharedOwnTimes(app)),
  });

  try {
    const asked = client.demo.requests
      .filter(({ address }) => !hint.readersRequests?.test(address))
      .map(({ method, address }) => `${method} ${decodeURIComponent(address).replaceAll(RECORDED, '')}`)
      .filter((request) => DAY.test(request))
      .map((request) => request.replaceAll(INSTANT, hourOf));
    return [...client.read(), ...asked];
  } finally {
    closeAll([client]);
    vi.unstubAllEnvs();
  }
}

/** "Now" comes some moments later in one of the two. */
function hourOf(instant: string): string {
  return new Date(instant).toISOString().slice(0, 13);
}

function report(lines: readonly string[], others: readonly string[], sign: string): string[] {
  return without(lines, others)
    .slice(0, MOST_LINES)
    .map((line) => `  ${sign} ${line}`);
}
