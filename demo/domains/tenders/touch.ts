import type { Row } from '@demo/database/row';
import { resource, type Rules } from '@demo/engine/resource';

/** Marks a planned shift and all its offers as changed, so that the boards load them at their next poll. Takes any one of them. */
export function touch(shift: Row): void {
  const planned = shift.is('job-schedule-shifts') ? shift : shift.one('job-schedule-shift');
  if (!planned) return;

  for (const row of [planned, ...planned.many('tender-job-schedule-shifts')])
    row.set({ 'updated-at': shift.db.calendar.now });
}

const touching = (key: string): Rules => ({ onCreate: (row) => row.many(key).forEach(touch) });

export const touchedShifts = [
  resource('job-schedule-shifts', { onUpdate: touch }),
  resource('job-schedule-shift-start-at-changes', touching('job-schedule-shift')),
  resource('job-schedule-shift-start-site-changes', touching('job-schedule-shift')),
  resource('job-schedule-shift-splits', touching('job-schedule-shift')),
  resource('driver-assignment-acknowledgements', touching('tender-job-schedule-shift')),
  resource('expected-time-of-arrivals', touching('tender-job-schedule-shift')),
  resource('service-events', touching('tender-job-schedule-shift')),
  resource('time-cards', touching('tender-job-schedule-shift')),
];
