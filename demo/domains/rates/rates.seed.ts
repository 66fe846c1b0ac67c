import type { Row } from '@demo/database/row';
import { type SeedTools, seed } from '@demo/engine/seed';
import { roundTo } from '@lib/numbers/arithmetic';
import { organizationsSeed } from '../people/organizations.seed';
import { unitsSeed } from '../units/units.seed';

const TRUCKER_PRICES = { 'Transportation Hour': 112, 'Transportation Ton': 6.4, 'Transportation Load': 140 };
const BRANCH_MARKUP = 1.12;
const WEEKLY_DIESEL_PRICES = ['3.61', '3.68', '3.74', '3.79'];

/** Every customer and trucker has an agreement with its branch. One trucker's has a fuel clause and a daily minimum. */
export const ratesSeed = seed('rates', [organizationsSeed, unitsSeed], (tools) => {
  const { db } = tools;

  for (const customer of db.all('customers')) addCustomerAgreement(customer, tools);
  const [agreement] = db
    .all('truckers')
    .map((trucker) => addAgreement(trucker.one('broker'), trucker, 1, tools));
  const [hourlyRate] = db.where('rates', { rated: agreement });

  db.add('rate-adjustments', {
    rate: hourlyRate,
    'cost-index': addDieselIndex(tools),
    'zero-intercept-value': 3.5,
    'zero-intercept-ratio': 0.2,
    'adjustment-max': 6,
    // The index has no values for the company's oldest work, which still needs a price.
    'prevent-rating-when-index-value-missing': false,
  });
  db.add('shift-set-time-card-constraints', {
    name: 'Four-hour minimum',
    constrained: agreement,
    status: 'active',
    'constraint-type': 'minimum',
    'service-type-unit-of-measures-constraint-type': 'applicable',
    'shift-set-grouped-by': 'broker',
    'constrained-amount': 4 * TRUCKER_PRICES['Transportation Hour'],
    'service-type-unit-of-measures': hourlyRate?.many('service-type-unit-of-measure'),
    'can-delete': true,
  });
});

export const addCustomerAgreement = (customer: Row, tools: SeedTools): Row =>
  addAgreement(customer, customer.one('broker'), BRANCH_MARKUP, tools);

function addAgreement(
  buyer: Row | undefined,
  seller: Row | undefined,
  markup: number,
  { db, calendar }: SeedTools,
): Row {
  const agreement = db.add('rate-agreements', {
    name: `${calendar.today.slice(0, 4)} Hauling Rates`,
    status: 'active',
    buyer,
    seller,
    'created-at': calendar.at(-90, '09:00'),
  });

  for (const [name, price] of Object.entries(TRUCKER_PRICES)) {
    db.add('rates', {
      rated: agreement,
      status: 'active',
      'service-type-unit-of-measure': db.where('service-type-unit-of-measures', { name })[0],
      'price-per-unit': roundTo(price * markup, 2),
    });
  }

  return agreement;
}

function addDieselIndex({ db, calendar }: SeedTools): Row {
  const index = db.add('cost-indexes', {
    name: 'Midwest Diesel',
    description: 'Weekly retail price per gallon',
    broker: 1,
  });

  for (const [week, value] of WEEKLY_DIESEL_PRICES.entries()) {
    const firstDay = (week - 2) * 7 - 3;
    db.add('cost-index-entries', {
      'cost-index': index,
      'start-on': calendar.day(firstDay),
      'end-on': calendar.day(firstDay + 6),
      value,
      'was-used-in-adjustment-calculation': firstDay < 0,
    });
  }

  return index;
}
