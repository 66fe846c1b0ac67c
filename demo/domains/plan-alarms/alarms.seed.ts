import { seed } from '@demo/engine/seed';
import { plansSeed } from '../plans/plans.seed';

/** Adds alarms to today's first plans: when production starts, and when it is nearly done. */
export const alarmsSeed = seed('plan-alarms', [plansSeed], ({ db }) => {
  for (const plan of db.all('job-production-plans').slice(0, 2)) {
    const marks = [
      { tons: 1, note: 'First load is out' },
      { tons: Math.round(plan.number('planned-tons') * 0.9), note: 'Call the plant with the final quantity' },
    ];

    for (const mark of marks) {
      db.add('job-production-plan-alarm-subscribers', {
        'job-production-plan-alarm': db.add('job-production-plan-alarms', {
          ...mark,
          'job-production-plan': plan,
        }),
        subscriber: plan.one('planner'),
      });
    }
  }
});
