import { DEMO_USERS } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { materialTypesSeed } from './material-types.seed';

/** Adds people who follow the demo supplier's plants, and materials that another supplier sells as well. */
export const supplierLinksSeed = seed('supplier-links', [materialTypesSeed], ({ db }) => {
  for (const site of [1, 2]) {
    for (const [user, contact] of [
      [DEMO_USERS.supplier.id, 'email_address'],
      [DEMO_USERS.planner.id, 'mobile_number'],
    ]) {
      db.add('material-site-subscriptions', { 'material-site': site, user, 'contact-method': contact });
    }
  }

  const named = (name: string) => db.where('material-types', { name })[0];
  db.add('material-type-conversions', {
    'material-supplier': 1,
    'material-type': named('N50 Surface 9.5 mm'),
    'foreign-material-supplier': 3,
    'foreign-material-type': named('Commercial Surface'),
  });
});
