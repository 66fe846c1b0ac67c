import { DEMO_USERS } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { tripsSeed } from '../equipment-moves/trips.seed';
import { plantBalancesSeed } from '../plants/plant-balances.seed';
import { inventoryChangesSeed } from './inventory-changes.seed';
import { portablePlantSeed } from './portable-plant.seed';

/**
 * Adds unusual cases for a supplier's screens: a mix without a design, a plant's own yard, and a pile that was surveyed twice.
 */
export const plantOdditiesSeed = seed(
  'plant-oddities',
  [plantBalancesSeed, portablePlantSeed, inventoryChangesSeed, tripsSeed],
  ({ db, calendar }) => {
    const named = (name: string) => db.where('material-types', { name })[0];
    const plant = db.get('material-sites', 1);

    db.add('material-types', {
      name: 'N30 Base 25 mm',
      'display-name': 'N30 Base 25 mm',
      'external-material-type-id': 'HMA-BASE30',
      'material-supplier': 1,
      'parent-material-type': named('Binder'),
      'start-site-type': 'MaterialSite',
      'supply-material-sites': [plant],
    });

    db.add('job-sites', {
      name: 'North Aurora Plant Yard',
      customer: 1,
      'material-site': plant,
      address: plant.text('address'),
      'address-latitude': plant.text('address-latitude'),
      'address-longitude': plant.text('address-longitude'),
      'address-time-zone-id': calendar.zone,
    });

    // A pile with two surveys, each with its own forecast. The forecasts end at the same time.
    const stone = named('CA-7 Clean Stone');
    const survey = db.add('inventory-estimates', {
      'material-site': plant,
      'material-type': stone,
      'material-supplier': 1,
      broker: 1,
      'created-by': DEMO_USERS.supplier.id,
      'estimated-at': calendar.at(-13, '16:00'),
      'amount-tons': 4500,
      description: 'Drone survey',
    });
    db.add('inventory-changes', {
      'material-site': plant,
      'material-type': stone,
      'most-recent-inventory-estimate': survey,
      'estimate-at': calendar.at(1, '18:00'),
      'forecast-start-at': survey.text('estimated-at'),
      'calculated-at': calendar.at(-7, '20:00'),
      'starting-amount-tons': 4500,
      'ending-amount-tons': 4500,
      details: [],
    });
  },
);
