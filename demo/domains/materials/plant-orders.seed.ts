import { seed } from '@demo/engine/seed';
import { mixDesignsSeed } from './mix-designs.seed';
import { purchaseOrdersSeed } from './purchase-orders.seed';

const TON = 2;
const TOKENS = ['K7M2QD', 'R4T9WB', 'H3X8NC', 'P6V5JF'];

/** For the demo supplier: an order to redeem, and a second design of its mix at one of the two plants. */
export const plantOrdersSeed = seed(
  'plant-orders',
  [purchaseOrdersSeed, mixDesignsSeed],
  ({ db, calendar }) => {
    const named = (name: string) => db.where('material-types', { name })[0];
    const mix = named('N70 Surface 9.5 mm');

    const order = db.add('material-purchase-orders', {
      status: 'approved',
      broker: 1,
      customer: 1,
      'material-type': mix,
      'material-supplier': 1,
      'material-site': 1,
      'unit-of-measure': TON,
      quantity: 220,
      'transaction-at-min': calendar.at(-3),
      'transaction-at-max': calendar.at(25, '23:59'),
      'external-purchase-order-id': 'PO-7355',
    });

    for (const token of TOKENS) {
      db.add('material-purchase-order-releases', {
        'purchase-order': order,
        status: 'approved',
        quantity: 22,
        token,
      });
    }

    db.add('material-mix-designs', {
      description: 'Elgin high-recycle design',
      'material-type': mix,
      'material-site-ids': [2],
      'start-at': calendar.at(-30),
      mix: Object.entries({ 'CA-7 Clean Stone': 820, 'FA-2 Sand': 590, Millings: 500, 'PG 64-22': 90 }).map(
        ([name, quantity]) => ({ material_type_id: named(name)?.id, quantity }),
      ),
    });
  },
);
