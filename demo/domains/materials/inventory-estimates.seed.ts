import { DEMO_USERS } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { materialTypesSeed } from './material-types.seed';

export const inventoryEstimatesSeed = seed(
  'inventory-estimates',
  [materialTypesSeed],
  ({ db, calendar, random }) => {
    const stockpiled = ['CA-7 Clean Stone', 'FA-2 Sand', 'Millings'].flatMap((name) =>
      db.where('material-types', { name }),
    );
    const supplier = db.get('material-suppliers', 1);

    for (const site of supplier.many('material-sites')) {
      for (const type of stockpiled) {
        db.add('inventory-estimates', {
          'material-site': site,
          'material-type': type,
          'material-supplier': supplier,
          broker: supplier.one('broker'),
          'created-by': DEMO_USERS.supplier.id,
          'estimated-at': calendar.at(-6, '16:00'),
          'amount-tons': random.integer(18, 95) * 100,
          description: 'Weekly stockpile survey',
        });
      }
    }
  },
);
