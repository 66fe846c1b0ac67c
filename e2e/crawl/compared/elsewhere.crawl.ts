// Wherever the reader's device is, a screen asks for the same and says the same.
import type { Zone } from '@lib/dates/zone';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { freezeTime } from '@testing/platform-app';
import { seededCompany } from '@testing/seeded-company';
import { expect, it, vi } from 'vitest';
import { planVisit, type Visit } from '../plan-visit';
import { closeAll, openClient } from './clients';
import { without } from './read-screen';
import { screensOfWorker } from './screens-of-worker';

/** Noon at the demo company, on the day that has 25 hours there. It is the same day for all. */
const NOW = new Date('2026-11-01T18:00:12.345Z');
/** Nothing takes place there, so that each of them names the zone of every time. */
const DEVICES = ['America/Halifax', 'America/Los_Angeles'] as const;

const MOST_LINES = 25;
/** The frame looks for a tour after a pause, which not every visit outlasts. */
const AFTER_A_PAUSE = /^\/v1\/ui-tours\?/;
const INSTANT = /\d{4}-\d\d-\d\dT\d\d:\d\d(:\d\d(\.\d+)?)?(Z|[+-]\d\d:?\d\d)/g;

const company = seededCompany(NOW);

/** A time of no place, such as that of a comment, is rightly told by the reader's clock. Here all readers have one. */
class SharedOwnTimes extends DateTimeFormatter {
  override zoneFor(timeZone: Zone = 'utc'): Zone {
    return super.zoneFor(timeZone);
  }
}

for (const screen of screensOfWorker(company, /\.(destroy|delete)$/)) {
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
      .filter(({ address }) => !AFTER_A_PAUSE.test(address) && !hint.readersRequests?.test(address))
      .map(
        (request) =>
          `${request.method} ${decodeURIComponent(request.address).replaceAll(INSTANT, (text) => new Date(text).toISOString())}`,
      );
    return [...client.read(), ...asked];
  } finally {
    closeAll([client]);
    vi.unstubAllEnvs();
  }
}

function report(lines: readonly string[], others: readonly string[], sign: string): string[] {
  return without(lines, others)
    .slice(0, MOST_LINES)
    .map((line) => `  ${sign} ${line}`);
}
