import { seed } from '@demo/engine/seed';
import { organizationsSeed } from '../people/organizations.seed';
import { unitsSeed } from './units.seed';

export const cohortsSeed = seed('cohorts', [unitsSeed, organizationsSeed], ({ db }) => {
  const members = ['Transportation Ton', 'Transportation Fuel Surcharge Load'].flatMap((name) =>
    db.where('service-type-unit-of-measures', { name }),
  );

  for (const customer of db.all('customers')) {
    db.add('service-type-unit-of-measure-cohorts', {
      customer,
      name: 'Tons with fuel surcharge',
      trigger: members[0],
      'service-type-unit-of-measure-ids': members.map(({ id }) => Number(id)),
    });
  }
});
