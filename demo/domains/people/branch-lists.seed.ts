import { seed } from '@demo/engine/seed';
import { organizationsSeed } from './organizations.seed';

/** Adds the lists that organizations keep, except those of people. */
export const branchListsSeed = seed('branch-lists', [organizationsSeed], ({ db }) => {
  for (const [name, externalId, customer] of [
    ['Asphalt Paving', 'AP', 1],
    ['Earthwork', 'EW', 2],
    ['Concrete', 'CN', 3],
  ]) {
    const unit = db.add('business-units', { 'company-name': name, 'external-id': externalId, broker: 1 });
    db.add('business-unit-customers', { 'business-unit': unit, customer });
  }

  for (const name of ['Tri-Cities Paving', 'Stonebridge Constructors', 'Kettleman & Daughters']) {
    db.add('contractors', { name, broker: 1 });
  }
  db.get('customers', 1).set({ 'default-contractor': 1 });

  for (const [name, description] of [
    ['Density', 'Nuclear gauge readings behind the finish roller.'],
    ['Cores', 'One core for each 1,500 feet of lane.'],
    ['Mix Sample', 'A plant sample for each 1,000 tons.'],
  ]) {
    db.add('quality-control-classifications', { name, description, broker: 1 });
  }

  for (const [name, issuer] of [
    ['Flagger', 'Midwest Work Zone Council'],
    ['10-Hour Construction Safety', 'Fox Valley Safety Institute'],
    ['First Aid and CPR', 'Riverbend County Health'],
  ]) {
    db.add('user-credential-classifications', { name, 'issuer-name': issuer, organization: 'Customer|1' });
  }

  for (const [customer, trucker] of [
    [1, 1],
    [1, 2],
    [1, 3],
    [2, 1],
    [2, 4],
    [3, 5],
    [4, 6],
  ]) {
    db.add('customer-truckers', { customer, trucker });
  }
  db.add('trucker-brokerages', { trucker: 1, 'brokered-trucker': 5 });

  for (const [name, code] of [
    ['English', 'en'],
    ['Spanish', 'es'],
    ['Polish', 'pl'],
  ])
    db.add('languages', { name, code });

  db.add('application-settings', {
    key: 'support_phone_number',
    value: '(630) 555-0190',
    description: 'Shown to drivers who ask for help.',
  });
});
