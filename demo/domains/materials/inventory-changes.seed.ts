import type { Row } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { plansSeed } from '../plans/plans.seed';
import { sourceOf } from './inventory-changes';
import { inventoryEstimatesSeed } from './inventory-estimates.seed';

/** Loads that the coming plans take from the pile. */
const TAKEN = [
  { day: 0, time: '09:00', tons: 320 },
  { day: 0, time: '13:30', tons: 280 },
  { day: 1, time: '08:00', tons: 410 },
];

/** A forecast of the demo supplier's stone, at each of its plants. */
export const inventoryChangesSeed = seed(
  'inventory-changes',
  [inventoryEstimatesSeed, plansSeed],
  ({ db, calendar }) => {
    const [stone] = db.where('material-types', { name: 'CA-7 Clean Stone' });

    function planAt(site: Row | undefined, day: number, index: number): Row | undefined {
      const plans = db
        .where('job-production-plan-material-types', { 'material-site': site })
        .flatMap((material) => material.one('job-production-plan') ?? [])
        .filter((plan) => plan.text('start-on') === calendar.day(day));

      return plans[index % plans.length];
    }

    for (const estimate of db.where('inventory-estimates', { 'material-type': stone })) {
      const startingTons = estimate.number('amount-tons');

      db.add('inventory-changes', {
        'material-site': estimate.one('material-site'),
        'material-type': stone,
        'most-recent-inventory-estimate': estimate,
        'estimate-at': calendar.at(1, '18:00'),
        'forecast-start-at': estimate.text('estimated-at'),
        'calculated-at': calendar.at(-1, '20:00'),
        'starting-amount-tons': startingTons,
        'ending-amount-tons': TAKEN.reduce((level, { tons }) => level - tons, startingTons),
        details: TAKEN.map(({ day, time, tons }, index) => ({
          amount_tons: `-${tons}.00`,
          transaction_at: calendar.at(day, time),
          details: [sourceOf(planAt(estimate.one('material-site'), day, index))],
        })),
      });
    }
  },
);
