import { DEMO_USERS } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { addMember } from '../people/members';
import { peopleSeed } from '../people/people.seed';

const SUPPLIERS = [
  { name: 'Kestrel Asphalt Products', broker: 1, host: 'kestrel-asphalt', mixes: ['Asphalt Mixture'] },
  { name: 'Bluffside Stone & Recycling', broker: 1, host: 'bluffside-stone', mixes: [] },
  { name: 'Tamarack Road Materials', broker: 2, host: 'tamarack-materials', mixes: [] },
];

export const materialSuppliersSeed = seed('material-suppliers', [peopleSeed], ({ db }) => {
  for (const [index, { name, broker, host, mixes }] of SUPPLIERS.entries()) {
    db.add('material-suppliers', {
      id: index + 1,
      name,
      broker,
      url: `https://${host}.example.com`,
      'phone-number': `+1630555017${index}`,
      'phone-number-formatted': `(630) 555-017${index}`,
      'external-material-supplier-id': `V-${410 + index}`,
      'material-transaction-integration': true,
      'base-material-types-requiring-mix-design': mixes,
    });
  }

  const manager = db.get('users', DEMO_USERS.supplier.id);
  addMember(db.get('material-suppliers', 1).set({ 'default-operations-contact': manager }), manager, {
    kind: 'manager',
  });
});
