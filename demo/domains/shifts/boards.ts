import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';

const DRIVER = 'seller-operations-contact';
const WORKING_SHIFT = 'accepted-broker-tender-job-schedule-shift';

function placeInDriverDay(shift: Row): number {
  const shifts = shift.many('trucker-shift-set.tender-job-schedule-shifts');
  return sortBy(shifts, (each) => each.text('start-at')).indexOf(shift) + 1;
}

export const shiftBoards = [
  resource('job-schedule-shifts', {
    filters: {
      'on-accepted-broker-tender': (shift, { isTrue }) => Boolean(shift.one(WORKING_SHIFT)) === isTrue,
      'related-to-trucker-through-accepted-tender': (shift, { names }) =>
        names(shift.one('accepted-trucker')),
    },
  }),

  resource('tender-job-schedule-shifts', {
    filters: {
      'missing-assignment': (shift, { isTrue }) => !(shift.one(DRIVER) && shift.one('trailer')) === isTrue,
      'missing-driver-assignment-acknowledgement': (shift, { isTrue }) =>
        Boolean(shift.one(DRIVER) && !shift.one('current-driver-assignment-acknowledgements')) === isTrue,
      'driver-day-sequence-index': (shift, { text }) => placeInDriverDay(shift) === Number(text),
    },
  }),

  resource('job-production-plans', {
    meta: {
      recent_drivers_on_job(plan, { db }) {
        const plans = db.where('job-production-plans', { 'job-site': plan.one('job-site') });
        const drivers = plans.flatMap((each) => each.many(`tender-job-schedule-shifts.${DRIVER}`));

        return uniq(drivers).map((driver) => ({ id: Number(driver.id) }));
      },
    },
  }),

  resource('material-purchase-order-releases', {
    filters: {
      'is-assigned': (release, { isTrue }) => Boolean(release.one('tender-job-schedule-shift')) === isTrue,
    },
  }),

  resource('trucker-memberships', { sorts: { 'sort-order': 'user.name' } }),
];
