import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';

function isUnderWay(work: Row): boolean {
  const { now } = work.db.calendar;

  return work.text('start-at') <= now && now < work.text('end-at');
}

export const peopleAtWork = resource('users', {
  meta: {
    is_driver_on_active_driver_day: (user, { db }) =>
      db
        .where('tender-job-schedule-shifts', { 'seller-operations-contact': user })
        .some((shift) => !shift.get('cancelled-at') && !!shift.one('trucker-shift-set') && isUnderWay(shift)),
    is_laborer_on_active_labor_requirement: (user, { db }) =>
      db
        .where('laborers', { user })
        .flatMap((laborer) => db.where('labor-requirements', { resource: laborer }))
        .some(isUnderWay),
  },
});
