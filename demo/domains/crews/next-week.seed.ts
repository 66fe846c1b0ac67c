import type { Row } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { isWeekend } from '@lib/dates/weekends';
import { addPlan } from '../plans/add-plan';
import { KINDS_OF_WORK } from '../plans/kinds-of-work';
import { livePlanSeed } from '../truck-movements/live-plan.seed';
import { bookingsOf, isAway, spanOf } from './availability';
import { crewChangesSeed } from './crew-changes.seed';

const CREW = ['Foreman', 'Operator', 'Laborer'];
const [FIRST_DAY, LAST_DAY] = [7, 13];

/** Next week is still being planned: each day has a few jobs with a foreman, and places that are still open. */
export const nextWeekSeed = seed('next-week', [crewChangesSeed, livePlanSeed], ({ db, calendar, scale }) => {
  if (scale === 'large') return;

  for (const customer of db.all('customers').slice(0, 2)) {
    const jobSites = db.where('job-sites', { customer }).slice(0, 3);

    for (let day = FIRST_DAY; day <= LAST_DAY; day++) {
      if (isWeekend(calendar.day(day))) continue;

      // Each day, another site has no work.
      for (const [index, jobSite] of jobSites.entries()) {
        if ((day + index) % jobSites.length === 0) continue;

        const plan = addPlan(
          jobSite,
          { 'start-on': calendar.day(day), status: 'editing', 'is-managing-crew-requirements': true },
          (day + index) % 2 ? KINDS_OF_WORK.paving : KINDS_OF_WORK.milling,
        );
        for (const name of CREW) staff(plan, name);
      }
    }
  }
});

function staff(plan: Row, name: string): void {
  const { db } = plan;
  const [classification] = db.where('labor-classifications', { name });
  const requirement = db.add('labor-requirements', {
    'job-production-plan': plan,
    'resource-classification': classification,
    'is-validating-overlapping': true,
  });
  if (name === 'Laborer') return;

  const span = spanOf(requirement);
  const free = db
    .where('laborers', { organization: plan.one('customer'), 'labor-classification': classification })
    .find(
      (laborer) =>
        laborer.flag('is-active') && bookingsOf(laborer, span).length === 0 && !isAway(laborer, span),
    );
  requirement.set({ resource: free ?? null });
  if (free && name === 'Foreman') plan.one('zombie-job')?.set({ foreman: free.one('user') });
}
