import { seed } from '@demo/engine/seed';
import { inventoryEstimatesSeed } from './inventory-estimates.seed';
import { plantOrdersSeed } from './plant-orders.seed';

const LOCATIONS = [
  { name: 'Route 47 Yard', street: '1210 Route 47', city: 'Sugar Grove', at: [41.7712, -88.4437] },
  { name: 'Randall Road Lot', street: '2480 Randall Road', city: 'Geneva', at: [41.8794, -88.3421] },
] as const;

/** A plant of the demo supplier that moves between two places, of which the first produces now. */
export const portablePlantSeed = seed(
  'portable-plant',
  [plantOrdersSeed, inventoryEstimatesSeed],
  ({ db, calendar }) => {
    const shared = { 'material-supplier': 1, 'address-time-zone-id': calendar.zone };
    const addressOf = ({ street, city, at }: (typeof LOCATIONS)[number]) => ({
      address: `${street}, ${city}, IL`,
      'address-formatted': `${street}, ${city}, IL`,
      'address-city': city,
      'address-state-code': 'IL',
      'address-latitude': String(at[0]),
      'address-longitude': String(at[1]),
    });

    const plant = db.add('material-sites', {
      ...shared,
      ...addressOf(LOCATIONS[0]),
      name: 'Kestrel Portable Plant',
      'is-portable': true,
    });

    for (const [index, location] of LOCATIONS.entries())
      db.add('material-sites', {
        ...shared,
        ...addressOf(location),
        name: location.name,
        parent: plant,
        'is-productive': index === 0,
      });
  },
);
