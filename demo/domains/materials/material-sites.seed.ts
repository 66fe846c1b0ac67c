import { seed } from '@demo/engine/seed';
import { STATE_ZONES } from '../locations/states';
import { materialSuppliersSeed } from './material-suppliers.seed';

const SITES = [
  [1, 'North Aurora Asphalt Plant', '1450 Foundry Road', 'North Aurora', 41.8163, -88.3412],
  [1, 'Elgin Asphalt Plant', '820 Depot Street', 'Elgin', 42.0168, -88.2594],
  [2, 'Batavia Quarry', '3100 Quarry Road', 'Batavia', 41.8311, -88.2968],
  [2, 'Elburn Gravel Pit', '4725 Limestone Road', 'Elburn', 41.8874, -88.4569],
  [2, 'West Chicago Recycling Yard', '265 Commerce Drive', 'West Chicago', 41.8952, -88.2237],
  [3, 'Tuckahoe Asphalt Plant', '990 Canal Street', 'Tuckahoe', 40.9504, -73.8274, 'NY'],
  [1, 'Tempe Asphalt Plant', '640 Canal Road', 'Tempe', 33.4019, -111.9502, 'AZ'],
  [1, 'Mount Vernon Asphalt Plant', '85 Foundry Street', 'Mount Vernon', 40.9105, -73.8296, 'NY'],
] as const;

export const materialSitesSeed = seed('material-sites', [materialSuppliersSeed], ({ db }) => {
  for (const [
    index,
    [supplierId, name, street, city, latitude, longitude, state = 'IL'],
  ] of SITES.entries()) {
    const supplier = db.get('material-suppliers', supplierId);
    const address = `${street}, ${city}, ${state}`;

    db.add('material-sites', {
      id: index + 1,
      name,
      'material-supplier': supplier,
      'external-material-site-id': String(11 + index),
      'default-operations-contact': supplier.one('default-operations-contact'),
      'phone-number': `+16305550${180 + index}`,
      'cb-channel': String(10 + index),
      'is-ticket-maker': true,
      'material-transaction-integration': true,
      address,
      'address-formatted': address,
      'address-city': city,
      'address-state-code': state,
      'address-latitude': String(latitude),
      'address-longitude': String(longitude),
      'address-time-zone-id': STATE_ZONES[state],
    });
  }
});
