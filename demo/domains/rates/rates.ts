import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { roundTo } from '@lib/numbers/arithmetic';
import { toNumber } from '@lib/numbers/parse-number';
import { adjustmentAmount } from '@records/rates/adjustment-amount';
import { versioned } from '../plans/versions';
import { rateFor } from './matching';

const kindOf = (key: string) => (agreement: Row) => agreement.one(key)?.reference.split('|')[0];

export const rateAgreements = resource('rate-agreements', {
  required: ['buyer', 'seller'],
  onDelete(agreement) {
    if (!agreement.flag('can-delete')) throw invalid('An agreement with rates cannot be deleted.');
  },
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

export const rateVersions = versioned('rates');

export const rates = resource('rates', {
  dependents: ['adjustments'],
  topMeta: () => ({ statuses: STATUSES, importances: ['low', 'default', 'high'] }),
});

/** A flag that was never set is no criterion, so the server must not return it as false. */
export const NO_FLAGS = {
  'is-first-in-driver-day': null,
  'is-last-in-driver-day': null,
  'is-default-contractor': null,
};

export const shiftScopes = resource('shift-scopes', { defaults: NO_FLAGS });

export const timeCardConstraints = resource('shift-set-time-card-constraints', {
  defaults: { 'can-delete': true },
  filters: {
    'rate-agreement': (constraint, { names }) =>
      names(constraint.many('constrained').filter((owner) => owner.is('rate-agreements'))),
  },
  topMeta: () => ({
    statuses: STATUSES,
    'constraint-types': ['minimum', 'equality', 'maximum'],
    'service-type-unit-of-measures-constraint-types': ['applicable', 'not_applicable'],
    'shift-set-grouped-bys': ['broker', 'customer'],
  }),
});

/** Returns a rate's price on a day, with that day's values of its cost indexes. Undefined if a value that it needs is missing. */
export function priceOn(rate: Row, day: string): number | undefined {
  const price = rate.number('price-per-unit');
  let adjusted = price;

  for (const adjustment of rate.many('adjustments')) {
    const entry = adjustment
      .many('cost-index.entries')
      .find((each) => each.text('start-on') <= day && day <= each.text('end-on'));
    if (!entry && adjustment.flag('prevent-rating-when-index-value-missing')) return undefined;

    const numberOf = (key: string) => toNumber(adjustment.get(key));
    adjusted += adjustmentAmount(
      {
        zeroInterceptValue: numberOf('zero-intercept-value'),
        zeroInterceptRatio: numberOf('zero-intercept-ratio'),
        adjustmentMin: numberOf('adjustment-min'),
        adjustmentMax: numberOf('adjustment-max'),
      },
      price,
      toNumber(entry?.get('value')),
    );
  }

  return roundTo(adjusted, 4);
}

/** Returns the rate of a billable unit in the seller's active agreement with the buyer. */
export function agreedRate(buyer: Row | undefined, seller: Row | undefined, unit: Row): Row | undefined {
  return unit.db
    .where('rate-agreements', { buyer, seller, status: 'active' })
    .flatMap((agreement) => agreement.many('rates'))
    .find((rate) => rate.one('service-type-unit-of-measure') === unit);
}

const ADJUSTMENT_KEYS = [
  'zero-intercept-value',
  'zero-intercept-ratio',
  'adjustment-min',
  'adjustment-max',
  'prevent-rating-when-index-value-missing',
];

const termsOfAdjustment = (adjustment: Row) =>
  Object.fromEntries(ADJUSTMENT_KEYS.map((key) => [key, adjustment.get(key)]));

/** A tender takes over what its parties have agreed for the units in which its plan is billed. */
export function copyAgreedRates(tender: Row): void {
  const { db } = tender;
  if (tender.one('rates')) return;

  const rates = tender.many('job.service-type-unit-of-measures').flatMap((unit) => {
    const [shift] = tender.many('tender-job-schedule-shifts');
    const agreed = shift && rateFor(shift, unit);
    if (!agreed) return [];

    const rate = db.add('rates', {
      rated: tender,
      'parent-rate': agreed,
      'service-type-unit-of-measure': unit,
      'price-per-unit': agreed.number('price-per-unit'),
    });
    for (const adjustment of agreed.many('adjustments'))
      db.add('rate-adjustments', {
        ...termsOfAdjustment(adjustment),
        rate,
        'cost-index': adjustment.one('cost-index'),
        'parent-rate-adjustment': adjustment,
      });

    return rate;
  });

  tender.set({ rates });
}

/** Gives a tender the agreement's present prices. Otherwise a tender keeps its prices when the agreement changes. */
export function renewAgreedRates(tender: Row): void {
  for (const rate of tender.many('rates')) {
    for (const agreed of rate.many('parent-rate'))
      rate.set({ 'price-per-unit': agreed.number('price-per-unit') });
    for (const adjustment of rate.many('adjustments'))
      for (const agreed of adjustment.many('parent-rate-adjustment'))
        adjustment.set(termsOfAdjustment(agreed));
  }
}
