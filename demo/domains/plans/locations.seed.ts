import { seed } from '@demo/engine/seed';
import { plansSeed } from './plans.seed';

const SPOTS = [
  { name: 'North end', north: 0.004, east: 0.001 },
  { name: 'Truck turnaround', north: -0.002, east: 0.005 },
];

/** Today's first plan is a long street, with spots that the drivers are sent to by name. */
export const planLocationsSeed = seed('plan-locations', [plansSeed], ({ db }) => {
  const plan = db.get('job-production-plans', 1);
  const site = plan.one('job-site');

  for (const { name, north, east } of SPOTS) {
    db.add('job-production-plan-locations', {
      name,
      'job-production-plan': plan,
      address: site?.text('address'),
      'address-latitude': (Number(site?.get('address-latitude')) + north).toFixed(4),
      'address-longitude': (Number(site?.get('address-longitude')) + east).toFixed(4),
    });
  }
});
