import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { touch } from './touch';

const DRIVER = 'seller-operations-contact';

/** Puts a driver on a working shift, or takes them off. Earlier acknowledgements no longer count. */
export function assignDriver(shift: Row, driver: Row | null): void {
  const { db } = shift;

  for (const answer of shift.many('current-driver-assignment-acknowledgements')) answer.remove();
  leaveDriverDay(shift);

  shift.set({
    [DRIVER]: driver,
    [`${DRIVER}-assigned-at`]: driver && db.calendar.now,
    'trucker-shift-set': driver && driverDayFor(shift, driver),
  });
  touch(shift);
}

/** Takes the shift off its driver day. A day without shifts is deleted, unless it has a time sheet. */
export function leaveDriverDay(shift: Row): void {
  const day = shift.one('trucker-shift-set');
  shift.set({ 'trucker-shift-set': null });

  if (day && !day.one('tender-job-schedule-shifts') && !day.one('time-sheet')) day.remove();
}

function driverDayFor(shift: Row, driver: Row): Row {
  const { db } = shift;
  const startOn = db.calendar.dayOf(shift.text('start-at'));

  const existing = db
    .where('tender-job-schedule-shifts', { [DRIVER]: driver })
    .flatMap((other) => other.many('trucker-shift-set'))
    .find((day) => day.text('start-on') === startOn && day.one('trucker') === shift.one('tender.seller'));

  return (
    existing ??
    db.add('trucker-shift-sets', { 'odometer-unit-of-measure': 'mile', 'can-current-user-edit': true })
  );
}

const hasEnded = (shift: Row) => !!shift.get('end-at') && shift.text('end-at') < shift.db.calendar.now;

function checkTrailer(shift: Row, trailer: Row | undefined): void {
  const tendered = shift.one('lineup-trailer-classification');
  if (!trailer || !tendered) return;

  const equivalentIds = shift
    .many('job-schedule-shift.job-production-plan.job-production-plan-trailer-classifications')
    .flatMap((entry) => entry.get('trailer-classification-equivalent-ids'))
    .map(String);

  if (![tendered.id, ...equivalentIds].includes(trailer.one('trailer-classification')?.id ?? ''))
    throw invalid({ trailer: `must be a ${tendered.text('name')} or its equivalent` });
}

export const assignedShifts = resource('tender-job-schedule-shifts', {
  filters: {
    /** Takes one time, or the start and the end of a span. */
    'active-as-of'(shift, { list: [from = '', to = from] }) {
      const [startAt, endAt] = [shift.text('start-at'), shift.text('end-at') || shift.text('start-at')];
      return Date.parse(startAt) <= Date.parse(to) && Date.parse(endAt) >= Date.parse(from);
    },
  },
  onUpdate(shift, _context, previous) {
    if (DRIVER in previous) assignDriver(shift, shift.one(DRIVER) ?? null);
    if ('trailer-draft' in previous) checkTrailer(shift, shift.one('trailer-draft'));

    if ('trailer' in previous) {
      checkTrailer(shift, shift.one('trailer'));
      if (!hasEnded(shift)) shift.set({ tractor: shift.one('trailer.tractor') ?? null });
    }

    touch(shift);
  },
});

const shiftsPulling = (trailer: Row) => trailer.db.where('tender-job-schedule-shifts', { trailer });

export const assignedTrailers = resource('trailers', {
  meta: {
    driver_coassignment_statistics(trailer) {
      const drivers = sortBy(shiftsPulling(trailer), (shift) => shift.text('start-at')).flatMap((shift) =>
        shift.many(DRIVER),
      );
      const entryOf = (driver: Row) => ({ id: Number(driver.id) });

      return {
        previous: drivers.slice(-1).map(entryOf)[0] ?? null,
        frequencies: [...groupToMap(drivers, (driver) => driver)].map(([driver, uses]) => ({
          ...entryOf(driver),
          count: uses.length,
        })),
      };
    },
  },
  onUpdate(trailer, _context, previous) {
    if (!('tractor' in previous)) return;

    for (const shift of shiftsPulling(trailer).filter((each) => !hasEnded(each)))
      touch(shift.set({ tractor: trailer.one('tractor') ?? null }));
  },
});

export const refusals = resource('driver-assignment-refusals', {
  required: ['tender-job-schedule-shift', 'driver'],
  onCreate(refusal) {
    const shift = refusal.one('tender-job-schedule-shift');
    if (!shift || shift.one(DRIVER) !== refusal.one('driver'))
      throw invalid({ driver: 'is no longer assigned to this shift' });

    assignDriver(shift, null);
  },
});

export const assignedReleases = resource('material-purchase-order-releases', {
  onUpdate(release, _context, previous) {
    if (!('tender-job-schedule-shift' in previous)) return;

    const shift = release.one('tender-job-schedule-shift');
    release.set({ 'job-schedule-shift': shift?.one('job-schedule-shift') ?? null });
    const material = release.one('purchase-order.material-type');
    if (!shift || !material) return;

    const planned = shift.many(
      'job-schedule-shift.job-production-plan.job-production-plan-material-types.material-type',
    );
    const isWaived = release.flag('skip-shift-validation');
    release.set({ 'skip-shift-validation': null });
    if (!planned.includes(material) && !isWaived)
      throw invalid(`This release is for ${material.text('name')}, which the shift does not haul.`);

    touch(shift);
  },
});
