import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { sortBy } from '@lib/lists/sort-by';
import { leaveDriverDay } from '../tenders/assignments';

const shiftsOf = (day: Row) =>
  sortBy(day.many('tender-job-schedule-shifts'), (shift) => shift.text('start-at'));
const ofFirstShift = (path: string) => (day: Row) => shiftsOf(day)[0]?.one(path);

/** A driver day has no data of its own: all its fields follow from its shifts. */
export const driverDays = resource('trucker-shift-sets', {
  filters: {
    shifts: 'tender-job-schedule-shifts',
    customer: 'tender-job-schedule-shifts.job-schedule-shift.customer',
    'business-unit': 'tender-job-schedule-shifts.job-schedule-shift.job-production-plan.business-unit',
    'with-missing-time-card-approvals': (day, { isTrue }) =>
      day
        .many('tender-job-schedule-shifts')
        .some((shift) => !shift.many('time-cards').some((card) => card.text('status') === 'approved')) ===
      isTrue,
  },
  computed: {
    'ordered-shift-ids': (day) => shiftsOf(day).map(({ id }) => Number(id)),
    'earliest-start-at': (day) => shiftsOf(day)[0]?.get('start-at'),
    'latest-start-at': (day) => shiftsOf(day).at(-1)?.get('start-at'),
    'start-on': (day) => shiftsOf(day)[0]?.one('job-schedule-shift')?.get('start-date'),
    'time-zone-id': (day) => shiftsOf(day)[0]?.text('time-zone-id') || day.db.calendar.zone,
    'is-managed': (day) => shiftsOf(day).some((shift) => shift.flag('is-managed')),
    driver: ofFirstShift('seller-operations-contact'),
    trucker: ofFirstShift('tender.seller'),
    broker: ofFirstShift('tender.buyer'),
    tractor: ofFirstShift('tractor'),
    trailer: ofFirstShift('trailer'),
    'trailer-classification': ofFirstShift('job-schedule-shift.trailer-classification'),
    trips: (day) => day.many('tender-job-schedule-shifts.trips'),
  },
  onUpdate(day) {
    const ids = day.get('new-shift-ids');
    day.set({ 'new-shift-ids': null });

    for (const id of Array.isArray(ids) ? ids : []) {
      const named = day.db.find('tender-job-schedule-shifts', String(id));
      const shift = named?.one('broker-tender')
        ? named
        : named?.one('accepted-broker-tender-job-schedule-shift');
      if (!shift || shift.one('trucker-shift-set') === day) continue;

      leaveDriverDay(shift);
      shift.set({ 'trucker-shift-set': day });
    }
  },
});
