/*
 * Prepares tomorrow's work on top of the seeded lineups and open tenders. Customer 2 gets shifts
 * that are ready to dispatch and two further plans, while one shift of customer 1 goes through a
 * dispatch of its own. Each step takes what it finds, so a missing lineup, shift or job site means
 * less data and no error.
 */
import type { Row } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { addPlan } from '../plans/add-plan';
import type { KindOfWork } from '../plans/kinds-of-work';
import { openWorkSeed } from '../tenders/open-work.seed';
import { fulfill } from './fulfillment';
import { lineupsSeed } from './lineups.seed';

/**
 * 240 tons at 60 per hour make four hours of work.
 */
const WORK: KindOfWork = {
  name: 'Dock Apron Repairs',
  startTime: '09:00',
  trailer: 'Semi End Dump',
  steps: [{ description: 'Aprons', material: 'Binder', tons: 240, perHour: 60 }],
};

/** Leaves tomorrow's dispatcher shifts that are ready to go out, a dispatch that failed, and more candidates. */
export const tomorrowSeed = seed('lineups-tomorrow', [lineupsSeed, openWorkSeed], ({ db, calendar }) => {
  const tomorrow = calendar.day(1);
  // Uses the customer's first lineup that starts tomorrow and leaves out shifts that are already
  // dispatched. Without such a lineup it gives an empty list, so callers can slice it without a
  // check.
  const openShiftsOf = (customerId: number) =>
    db
      .where('lineups', { customer: db.get('customers', customerId) })
      .find((lineup) => calendar.dayOf(lineup.text('start-at-min')) === tomorrow)
      ?.many('lineup-job-schedule-shifts')
      .filter((shift) => !shift.one('lineup-dispatch-shift')) ?? [];

  for (const shift of openShiftsOf(2).slice(0, 2)) shift.set({ trucker: 2, 'is-ready-to-dispatch': true });

  const stranded = openShiftsOf(1).at(-1);
  if (stranded) addFailedDispatch(stranded);

  const [jobSite] = db.where('job-sites', { customer: db.get('customers', 2) });
  if (!jobSite) return;

  const values = { 'start-on': tomorrow, 'created-at': calendar.at(-2, '11:00') };
  addPlan(jobSite, { ...values, status: 'approved', 'job-name': WORK.name }, WORK);
  addPlan(jobSite, { ...values, status: 'cancelled', 'job-name': 'Gatehouse Lane' }, WORK);
});

function addFailedDispatch(shift: Row): void {
  const { db } = shift;
  // The creator is read from the dispatches that the lineup already has, because the arguments are
  // evaluated before the new row is added.
  const dispatch = db.add('lineup-dispatches', {
    lineup: shift.one('lineup'),
    comment: 'One more truck, in place of those that were turned down.',
    'auto-accept-trucker-tenders': false,
    'created-by': shift.one('lineup.lineup-dispatches.created-by'),
  });

  shift.set({ 'is-ready-to-dispatch': true });
  db.add('lineup-dispatch-shifts', { 'lineup-dispatch': dispatch, 'lineup-job-schedule-shift': shift });
  // Comes last, when the dispatch already has its shift linked to it.
  fulfill(dispatch);
}
