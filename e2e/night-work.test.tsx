// A night's work on the first look of all who have to do with it, beside the new day, until it is over.
import type { Rows } from '@demo/database/row';
import { LIVE_PLAN_NAME, livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { cleanup, waitFor } from '@testing-library/react';
import { type AppOptions, startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const BRANCH = '/browse/branches/1';

/** Its material comes from there. */
const plantOf = (db: Rows) => livePlanOf(db).one('job-production-plan-material-types.material-site');
const supplierPath = (db: Rows) =>
  `${BRANCH}/material-suppliers/${plantOf(db)?.one('material-supplier')?.id}`;

const LOOKS: readonly (readonly [who: AppOptions['as'], pathOf: (db: Rows) => string])[] = [
  ['planner', () => `${BRANCH}/job-production-plans`],
  ['planner', () => `${BRANCH}/job-production-plans/slide-show`],
  ['planner', (db) => `${BRANCH}/customers/1/projects/${livePlanOf(db).one('project')?.id}/today`],
  ['operations', () => `${BRANCH}/active-shifts`],
  ['operations', () => `${BRANCH}/driver-days?isShowingOvernightDriverDays=true`],
  ['operations', () => `${BRANCH}/driver-day-status`],
  ['operations', () => `${BRANCH}/checkin-rundown`],
  // These lead to it, as do a plant's pages.
  ['operations', () => `${BRANCH}/jobs-locator`],
  ['operations', () => `${BRANCH}/shift-scoreboard`],
  ['driver', () => '/now'],
  ['supplier', (db) => `${supplierPath(db)}/material-sites/${plantOf(db)?.id}/monitor`],
  ['supplier', (db) => `${supplierPath(db)}/material-sites/${plantOf(db)?.id}/plans`],
  ['supplier', (db) => `${supplierPath(db)}/plans`],
];

test.each([
  ['12:40 AM', '2026-06-11T05:40:00Z'],
  ['3:40 AM', '2026-06-11T08:40:00Z'],
])(
  'at %s, all see the new day, and the work that began in the evening beside it',
  { timeout: 300_000 },
  async (_, now) => {
    for (const [as, pathOf] of LOOKS) {
      const { demo, visit } = await startApp({ as, now: new Date(now), at: '/help' });
      const path = pathOf(demo.db);

      await visit(path);
      await waitFor(() => expect(document.body, `${path} of the ${as}`).toHaveTextContent(LIVE_PLAN_NAME));
      expect(document.body, `${path} of the ${as}`).toHaveTextContent(/June? 11/);
      cleanup();
    }
  },
);
