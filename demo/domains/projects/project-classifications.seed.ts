import { seed } from '@demo/engine/seed';
import { organizationsSeed } from '../people/organizations.seed';
import { unitsSeed } from '../units/units.seed';
import { PAY_ITEMS, RESOURCES } from './pay-items';

/** The first branch's trees of revenue, resource and cost classes, and the revenue that every branch has. */
export const projectClassificationsSeed = seed(
  'project-classifications',
  [organizationsSeed, unitsSeed],
  ({ db }) => {
    const broker = db.get('brokers', 1);
    const [ton] = db.where('unit-of-measures', { name: 'Ton' });

    const roadwork = db.add('project-revenue-classifications', { broker, name: 'Roadwork' });
    for (const { name } of PAY_ITEMS)
      db.add('project-revenue-classifications', { broker, name, parent: roadwork });

    const general = db.add('project-revenue-classifications', { name: 'General Conditions' });
    for (const name of ['Mobilization', 'Traffic Control', 'Erosion Control'])
      db.add('project-revenue-classifications', { name, parent: general });

    const directCosts = db.add('project-cost-classifications', { broker, name: 'Direct Costs' });
    for (const name of RESOURCES) {
      db.add('project-cost-classifications', {
        broker,
        name,
        parent: directCosts,
        'default-project-resource-classification': db.add('project-resource-classifications', {
          broker,
          name,
        }),
        'default-unit-of-measure': ton,
      });
    }
  },
);
