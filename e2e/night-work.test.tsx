// A night's work on the first look of all who have to do with it, until it is over.
import type { Rows } from '@demo/database/row';
import { LIVE_PLAN_NAME, livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { cleanup, waitFor } from '@testing-library/react';
import { type AppOptions, startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const BRANCH = '/browse/branches/1';

type Look = readonly [who: AppOptions['as'], pathOf: (db: Rows) => string];

const LOOKS: readonly Look[] = [
  ['planner', () => `${BRANCH}/job-production-plans`],
  ['planner', () => `${BRANCH}/job-production-plans/slide-show`],
  ['operations', () => `${BRANCH}/active-shifts`],
  ['operations', () => `${BRANCH}/driver-days`],
  ['driver', () => '/now'],
];

/** A plant makes ready for the morning from four on. */
const PLANT_LOOKS = ['monitor', 'plans'].map((page): Look => [
  'supplier',
  (db) => {
    const site = livePlanOf(db).one('job-production-plan-material-types.material-site');
    return `${BRANCH}/material-suppliers/${site?.one('material-supplier')?.id}/material-sites/${site?.id}/${page}`;
  },
]);

test.each([
  ['12:40 AM', '2026-06-11T05:40:00Z', [...LOOKS, ...PLANT_LOOKS]],
  ['4:20 AM', '2026-06-11T09:20:00Z', LOOKS],
])(
  'at %s, the work that began in the evening is still there',
  { timeout: 300_000 },
  async (_, now, looks) => {
    for (const [as, pathOf] of looks) {
      const { demo, visit } = await startApp({ as, now: new Date(now), at: '/help' });
      const path = pathOf(demo.db);

      await visit(path);
      await waitFor(() => expect(document.body, `${path} of the ${as}`).toHaveTextContent(LIVE_PLAN_NAME));
      cleanup();
    }
  },
);
