import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';

export const driverHistory = resource('users', {
  meta: {
    driver_experience: (driver) => ({
      driver_days:
        shiftsOf(driver).filter((shift) => shift.text('start-at') < driver.db.calendar.now).length +
        daysBeforeTheDemo(driver),
    }),
    trailer_coassignment_statistics(driver) {
      const resetOn = driver
        .many('trucker-memberships')
        .map((membership) => membership.text('trailer-coassignments-reset-on'));
      const trailers = shiftsOf(driver)
        .filter((shift) => resetOn.every((day) => shift.text('start-at') >= day))
        .flatMap((shift) => shift.many('trailer'));
      const previous = trailers.at(-1);

      return {
        previous: previous ? entryOf(previous) : null,
        frequencies: [...groupToMap(trailers, (trailer) => trailer)].map(([trailer, uses]) => ({
          ...entryOf(trailer),
          count: uses.length,
        })),
      };
    },
  },
});

export const experienceOfShifts = resource('tender-job-schedule-shifts', {
  meta: {
    driver_experience(shift) {
      const driver = shift.one('seller-operations-contact');
      if (!driver) return null;

      const earlier = shiftsOf(driver).filter(
        (other) => other.text('start-at') < shift.text('start-at') && customerOf(other) === customerOf(shift),
      );
      return { shifts_with_customer: earlier.length + daysBeforeTheDemo(driver) };
    },
  },
});

const customerOf = (shift: Row) => shift.one('job-schedule-shift.customer');

/** How many days a driver had worked before the demo's first week. One driver in seven had worked none, and so is new. */
const daysBeforeTheDemo = (driver: Row) => (Number(driver.id) % 7) * 9;

function shiftsOf(driver: Row): Row[] {
  const shifts = driver.db.where('tender-job-schedule-shifts', { 'seller-operations-contact': driver });

  return sortBy(shifts, (shift) => shift.text('start-at'));
}

function entryOf(trailer: Row) {
  return {
    id: Number(trailer.id),
    trucker_id: Number(trailer.one('trucker')?.id),
    classification_name: trailer.one('trailer-classification')?.text('name'),
  };
}
