import { seed } from '@demo/engine/seed';
import { organizationsSeed } from '../people/organizations.seed';

export const COST_CODES = {
  '210': 'Milling',
  '310': 'Aggregate Base',
  '410': 'Binder Course',
  '420': 'Surface Course',
  '510': 'Traffic Control',
  '900': 'Trucking',
} as const;

export const costCodesSeed = seed('cost-codes', [organizationsSeed], ({ db }) => {
  for (const customer of db.all('customers')) {
    for (const [code, description] of Object.entries(COST_CODES)) {
      db.add('cost-codes', { customer, code, description });
    }
  }

  db.add('cost-codes', { customer: 1, code: '150', description: 'Seal Coating', 'is-active': false });
  db.add('cost-codes', { trucker: 1, code: 'T10', description: 'Hauling' });
  db.add('cost-codes', { trucker: 1, code: 'T20', description: 'Shop Time' });
});
