import { seed } from '../../engine/seed';

const UNITS = [
  ['Hour', 'hr', 'time'],
  ['Ton', 'ton', 'mass'],
  ['Load', 'load', 'count'],
  ['Cubic Yard', 'cy', 'volume'],
  ['Square Yard', 'sy', 'area'],
  ['Held Hour', 'held hr', 'time'],
  ['Premium Hour', 'prem hr', 'time'],
  ['Overtime Hour', 'ot hr', 'time'],
  ['Travel Hour', 'travel hr', 'time'],
  ['Ton Mile', 'ton-mi', 'work'],
  ['Fuel Surcharge Load', 'fsc', 'count'],
  ['Tolls paid', 'tolls', 'money'],
  ['Cost', 'cost', 'money'],
  ['Broker Amount', 'broker amt', 'money'],
  ['Customer Amount', 'cust amt', 'money'],
  ['Linear Foot', 'lf', 'length'],
  ['Each', 'ea', 'count'],
] as const;

const CALCULATED_UNITS = new Set(['Overtime Hour', 'Broker Amount', 'Customer Amount']);

const SERVICE_TYPES = [
  ['Transportation', 'Trans', 'Hauling'],
  ['Material', 'Mat', 'Materials'],
  ['Shortfall', 'Short', 'Hauling Minimums'],
  ['Transportation Management', 'Mgmt', 'Dispatch Services'],
] as const;

const COUNTED = { 'is-quantifiable': true, 'user-can-assign': true };
const SUPPLEMENTAL = { 'is-supplemental-quantifiable': true, 'user-can-assign': true };
const AUTOMATIC = { 'are-quantities-created-automatically': true, 'is-quantity-set-before-validation': true };

const BILLABLE_UNITS = [
  ['Transportation', 'Hour', COUNTED],
  ['Transportation', 'Ton', COUNTED],
  ['Transportation', 'Load', COUNTED],
  ['Material', 'Ton', COUNTED],
  ['Material', 'Cubic Yard', COUNTED],
  ['Material', 'Load', COUNTED],
  ['Transportation', 'Ton Mile', COUNTED],
  ['Transportation', 'Held Hour', SUPPLEMENTAL],
  ['Transportation', 'Premium Hour', SUPPLEMENTAL],
  ['Transportation', 'Fuel Surcharge Load', SUPPLEMENTAL],
  ['Transportation', 'Tolls paid', SUPPLEMENTAL],
  ['Transportation', 'Overtime Hour', AUTOMATIC],
  ['Transportation', 'Travel Hour', AUTOMATIC],
  ['Transportation', 'Cost', AUTOMATIC],
  ['Shortfall', 'Broker Amount', AUTOMATIC],
  ['Shortfall', 'Customer Amount', AUTOMATIC],
  ['Transportation Management', 'Hour', AUTOMATIC],
] as const;

export const unitsSeed = seed('units', [], ({ db }) => {
  const units = new Map(
    UNITS.map(([name, abbreviation, metric]) => [
      name,
      db.add('unit-of-measures', {
        name,
        abbreviation,
        metric,
        'is-quantified': metric !== 'money',
        'is-calculated': CALCULATED_UNITS.has(name),
      }),
    ]),
  );

  const serviceTypes = new Map(
    SERVICE_TYPES.map(([name, abbreviation, account]) => [
      name,
      db.add('service-types', {
        name,
        abbreviation,
        'quickbooks-income-account-name': `${account} Income`,
        'quickbooks-expense-account-name': `${account} Expense`,
        'unit-of-measures': BILLABLE_UNITS.filter(([service]) => service === name).map(([, unit]) =>
          units.get(unit),
        ),
      }),
    ]),
  );

  for (const [service, unit, rules] of BILLABLE_UNITS) {
    db.add('service-type-unit-of-measures', {
      name: `${service} ${unit}`,
      'service-type': serviceTypes.get(service),
      'unit-of-measure': units.get(unit),
      ...rules,
    });
  }
});
