import { DEMO_USERS } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { plansSeed } from '../plans/plans.seed';

const FOLLOWED_COUNT = 4;

/** The branch's manager keeps an eye on some of the plans under way. */
export const followedPlansSeed = seed('followed-plans', [plansSeed], ({ db, calendar }) => {
  const ofToday = db.where('job-production-plans', { 'start-on': calendar.today, status: 'approved' });

  for (const plan of ofToday.slice(0, FOLLOWED_COUNT)) {
    db.add('job-production-plan-subscriptions', {
      'job-production-plan': plan,
      user: DEMO_USERS.planner.id,
    });
  }
});
