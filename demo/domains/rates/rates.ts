import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';

const kindOf = (key: string) => (agreement: Row) => agreement.one(key)?.reference.split('|')[0];

export const rateAgreements = resource('rate-agreements', {
  required: ['buyer', 'seller'],
  computed: {
    'buyer-type': kindOf('buyer'),
    'seller-type': kindOf('seller'),
    rates: (agreement) => agreement.db.where('rates', { rated: agreement }),
    'shift-set-time-card-constraints': (agreement) =>
      agreement.db.where('shift-set-time-card-constraints', { constrained: agreement }),
    'can-delete': (agreement) => agreement.many('rates').length === 0,
  },
});

const STATUSES = ['active', 'inactive'];

export const rates = resource('rates', {
  topMeta: () => ({ statuses: STATUSES, importances: ['low', 'default', 'high'] }),
});

export const timeCardConstraints = resource('shift-set-time-card-constraints', {
  topMeta: () => ({
    statuses: STATUSES,
    'constraint-types': ['minimum', 'equality', 'maximum'],
    'service-type-unit-of-measures-constraint-types': ['applicable', 'not_applicable'],
    'shift-set-grouped-bys': ['broker', 'customer'],
  }),
});

/** What the seller's active agreement with the buyer asks for one of the billable unit. */
export function agreedPrice(buyer: Row | undefined, seller: Row | undefined, unit: Row): number | undefined {
  return unit.db
    .where('rate-agreements', { buyer, seller, status: 'active' })
    .flatMap((agreement) => agreement.many('rates'))
    .find((rate) => rate.one('service-type-unit-of-measure') === unit)
    ?.number('price-per-unit');
}
