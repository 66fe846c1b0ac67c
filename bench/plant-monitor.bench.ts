/*
 * Compares how fast a plant's monitor opens for a day of 100 tickets and one of 1,000, then counts
 * what its polls render while nothing changes. The tickets go into the database before the first
 * visit, on three separate days. The page stays on the large day after the timing, and its
 * shortened poll interval lets refreshes happen within the few seconds between two readings.
 */
import { addTicket } from '@demo/domains/tickets/add-ticket';
import type { Figure } from './runner/figure';
import { propsOf } from './runner/props-of';
import { withBrowser } from './runner/with-browser';

const QUIET_MS = 2000;
const MONITOR = '/browse/branches/1/material-suppliers/1/material-sites/1/monitor';
const DAYS = { warmUp: '2044-03-08', small: '2044-03-09', large: '2044-03-10' };

/** Polls come after two seconds in place of a minute. */
function hurry(): void {
  // Keeps the real timer, since the replacement below would otherwise call itself. This function
  // runs in the page and can use nothing from the module around it.
  const wait = globalThis.setTimeout;
  const hurried = (callback: () => void, ms?: number) => wait(callback, ms === 60_000 ? 2000 : ms);

  Object.assign(globalThis, { setTimeout: hurried });
}

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url, demo }) => {
      // Has to be registered before the first navigation, so that the client finds the replaced
      // timer when it starts.
      await page.addInitScript(hurry);
      const { db } = demo;
      const materialSite = db.get('material-sites', 1);
      const materialType = db.where('material-types', { name: 'N50 Binder 19 mm' })[0];
      if (!materialType) throw new Error('No binder');

      for (const [day, count] of [
        [DAYS.warmUp, 1],
        [DAYS.small, 100],
        [DAYS.large, 1000],
      ] as const) {
        for (let index = 0; index < count; index++) {
          // Both sizes fill the same ten hours from 06:00: 100 tickets come 6 minutes apart, 1,000
          // come 36 seconds apart.
          const at = db.calendar.minutesAfter((index * 600) / count, db.calendar.at(day, '06:00'));
          addTicket(
            db,
            { at, tons: 20, ticketNumber: index, status: 'accepted', materialSite, materialType },
            {},
          );
        }
      }

      async function open(day: string): Promise<number> {
        const start = Date.now();
        await page.goto(`${url}/#${MONITOR}?selected-date=${day}`);
        await page.getByRole('heading', { name: 'Other Jobs' }).waitFor({ timeout: 120_000 });

        return Date.now() - start;
      }

      // The first visit also fetches the code.
      await open(DAYS.warmUp);
      // Leaves the monitor between visits; its heading is the same on each day and would end the
      // next wait at once.
      await page.goto(`${url}/#/browse`);
      const small = await open(DAYS.small);
      await page.goto(`${url}/#/browse`);
      const large = await open(DAYS.large);

      // 1,000 tickets of 20 tons make 20,000, so the whole day has been counted by now.
      await page.getByRole('definition').getByText('20,000 tons').waitFor();
      await page.waitForTimeout(QUIET_MS);
      const elements = await page.evaluateHandle(() => [
        ...document.querySelectorAll('main li, main figure svg'),
      ]);
      const before = await elements.evaluateHandle(propsOf);
      // Four seconds, twice the shortened interval, leave room for a poll between the readings.
      await page.waitForTimeout(2 * QUIET_MS);
      const after = await elements.evaluateHandle(propsOf);
      const renders = await page.evaluate(
        ([first, second]) => first.filter((props, index) => !props || props !== second[index]).length,
        [before, after] as const,
      );

      return [
        {
          name: 'Rows and charts rendered by a refresh that brings nothing new',
          value: renders,
          budget: 0,
          unit: 'renders',
        },
        {
          name: 'First sight of a day of 1,000 tickets against one of 100',
          value: large / small,
          budget: 3,
          unit: 'times',
        },
      ];
    },
    { as: 'admin' },
  );
}
