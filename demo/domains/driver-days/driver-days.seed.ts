import { seed } from '@demo/engine/seed';
import { groupToMap } from '@lib/lists/group-by';
import { shiftsSeed } from '../shifts/shifts.seed';

/** A day for every driver and date that has a working shift. */
export const driverDaysSeed = seed('driver-days', [shiftsSeed], ({ db, calendar }) => {
  const assigned = db
    .all('tender-job-schedule-shifts')
    .filter((shift) => shift.one('seller-operations-contact'));
  const days = groupToMap(
    assigned,
    (shift) => `${shift.one('seller-operations-contact')?.id}/${calendar.dayOf(shift.text('start-at'))}`,
  );

  for (const shifts of days.values()) {
    const day = db.add('trucker-shift-sets', {
      'odometer-unit-of-measure': 'mile',
      'can-current-user-edit': true,
    });

    for (const shift of shifts) shift.set({ 'trucker-shift-set': day });
  }
});
