import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';

export const trailerHistory = resource('users', {
  meta: {
    trailer_coassignment_statistics(driver) {
      const trailers = shiftsOf(driver).flatMap((shift) => shift.many('trailer'));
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
