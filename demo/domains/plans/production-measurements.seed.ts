import { seed } from '@demo/engine/seed';
import { plansSeed } from './plans.seed';

/** Two lanes of mainline, which come to the 840 tons at 120 an hour that its segments plan. */
export const productionMeasurementsSeed = seed('production-measurements', [plansSeed], ({ db }) => {
  for (const segment of db.where('job-production-plan-segments', { description: 'Mainline surface' })) {
    db.add('production-measurements', {
      'job-production-plan-segment': segment,
      'width-inches': 144,
      'depth-inches': 2,
      'length-feet': 3000,
      'pass-count': 2,
      'density-lbs-per-cubic-foot': 140,
      'speed-feet-per-minute': 15,
      'volume-cubic-yards': 444.44,
      'mass-tons': 840,
      'duration-minutes': 420,
      'rate-tons-per-hour': 120,
      'rate-cubic-yards-per-hour': 63.49,
    });
  }
});
