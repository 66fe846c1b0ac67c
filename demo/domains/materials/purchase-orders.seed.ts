import { seed } from '@demo/engine/seed';
import { unitsSeed } from '../units/units.seed';
import { materialTypesSeed } from './material-types.seed';

const TON = 2;
const RELEASE_TONS = 22;

const ORDERS = [
  { code: 'CA6', customer: 1, status: 'approved', releaseCount: 8 },
  { code: 'CA7', customer: 2, status: 'approved', releaseCount: 5 },
  { code: 'HMA-S50', customer: 1, status: 'editing', releaseCount: 4 },
];

export const purchaseOrdersSeed = seed(
  'purchase-orders',
  [materialTypesSeed, unitsSeed],
  ({ db, calendar, random }) => {
    for (const [index, { code, customer, status, releaseCount }] of ORDERS.entries()) {
      const [type] = db.where('material-types', { 'external-material-type-id': code });
      const order = db.add('material-purchase-orders', {
        status,
        broker: 1,
        customer,
        'material-type': type,
        'material-supplier': type?.one('material-supplier'),
        'material-site': type?.many('supply-material-sites')[0],
        'unit-of-measure': TON,
        quantity: releaseCount * RELEASE_TONS,
        'transaction-at-min': calendar.at(-7),
        'transaction-at-max': calendar.at(21, '23:59'),
        'external-purchase-order-id': `PO-${7310 + index}`,
        'external-sales-order-id': `SO-${52_840 + index}`,
      });

      for (let number = 1; number <= releaseCount; number++) {
        db.add('material-purchase-order-releases', {
          'purchase-order': order,
          status,
          quantity: RELEASE_TONS,
          token: random
            .integer(36 ** 5, 36 ** 6 - 1)
            .toString(36)
            .toUpperCase(),
          'external-release-number': `${order.text('external-purchase-order-id')}-${number}`,
          trucker: status === 'approved' && number <= 4 ? 1 + (number % 2) : null,
        });
      }
    }
  },
);
