import { seed } from '@demo/engine/seed';
import { daysToReviewSeed } from '../driver-days/days-to-review.seed';
import { balancesSeed } from '../lineups/trucks-to-move.seed';

/** Adds the balances of plans that were seeded late. Otherwise the pages of a plant would disagree on the day's tons. */
export const plantBalancesSeed = seed(
  'plant-balances',
  [balancesSeed, daysToReviewSeed],
  ({ db, calendar, scale }) => {
    for (const plan of scale === 'large' ? [] : db.all('job-production-plans')) {
      if (plan.text('start-on') < calendar.day(-1) || plan.one('actual-supply-demand-balance')) continue;

      plan.set({
        'actual-supply-demand-balance': db.add('job-production-plan-supply-demand-balances', {
          'job-production-plan': plan,
        }),
      });
    }
  },
);
