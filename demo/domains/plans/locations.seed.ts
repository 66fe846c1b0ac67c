import { seed } from '@demo/engine/seed';
import { plansSeed } from './plans.seed';

const SPOTS = [
  { name: 'North end', north: 0.004, east: 0.001 },
  { name: 'Truck turnaround', north: -0.002, east: 0.005 },
];

/** Today's first plan is a long street, with a staging location and spots that the drivers are sent to by name. */
export const planLocationsSeed = seed('plan-locations', [plansSeed], ({ db }) => {
  const plan = db.get('job-production-plans', 1);
  const site = plan.one('job-site');
  const latitude = (north: number) => (Number(site?.get('address-latitude')) + north).toFixed(4);
  const longitude = (east: number) => (Number(site?.get('address-longitude')) + east).toFixed(4);

  plan.set({
    'explicit-crew-requirement-inbound-latitude': latitude(0.001),
    'explicit-crew-requirement-inbound-longitude': longitude(-0.003),
  });

  for (const { name, north, east } of SPOTS) {
    db.add('job-production-plan-locations', {
      name,
      'job-production-plan': plan,
      address: site?.text('address'),
      'address-latitude': latitude(north),
      'address-longitude': longitude(east),
    });
  }
});
