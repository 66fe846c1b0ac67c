import { seed } from '@demo/engine/seed';
import { livePlanOf } from './live-plan';
import { livePlanSeed } from './live-plan.seed';
import { followTruck } from './live-positions';
import { workingShiftsOf } from './observations';
import { addSiteEvents } from './site-events';

/** Adds observations of every plan that has loads. Only the recent plans have site events, because there are so many. */
export const truckMovementsSeed = seed('truck-movements', [livePlanSeed], ({ db, calendar, scale }) => {
  const livePlan = livePlanOf(db);

  for (const plan of db.all('job-production-plans')) {
    if (!plan.one('material-transactions')) continue;

    db.add('driver-movement-observations', { 'job-production-plan': plan });

    const isRecent = scale !== 'large' && plan.text('start-on') >= calendar.day(-1);
    if (isRecent || plan === livePlan)
      for (const [index, shift] of workingShiftsOf(plan).entries())
        addSiteEvents(shift, { recordsUnloading: plan === livePlan && index % 2 === 1 });
  }

  workingShiftsOf(livePlan).forEach(followTruck);
});
