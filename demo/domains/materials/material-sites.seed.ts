import { seed } from '@demo/engine/seed';
import { materialSuppliersSeed } from './material-suppliers.seed';

const SITES = [
  [1, 'North Aurora Asphalt Plant', '1450 Foundry Road', 'North Aurora', 41.8163, -88.3412],
  [1, 'Elgin Asphalt Plant', '820 Depot Street', 'Elgin', 42.0168, -88.2594],
  [2, 'Batavia Quarry', '3100 Quarry Road', 'Batavia', 41.8311, -88.2968],
  [2, 'Elburn Gravel Pit', '4725 Limestone Road', 'Elburn', 41.8874, -88.4569],
  [2, 'West Chicago Recycling Yard', '265 Commerce Drive', 'West Chicago', 41.8952, -88.2237],
  [3, 'Yorkville Asphalt Plant', '990 Canal Street', 'Yorkville', 41.6624, -88.4391],
] as const;

export const materialSitesSeed = seed('material-sites', [materialSuppliersSeed], ({ db, calendar }) => {
  for (const [index, [supplierId, name, street, city, latitude, longitude]] of SITES.entries()) {
    const supplier = db.get('material-suppliers', supplierId);
    const address = `${street}, ${city}, IL`;

    db.add('material-sites', {
      id: index + 1,
      name,
      'material-supplier': supplier,
      'external-material-site-id': String(11 + index),
      'default-operations-contact': supplier.one('default-operations-contact'),
      'is-ticket-maker': true,
      'material-transaction-integration': true,
      address,
      'address-formatted': address,
      'address-city': city,
      'address-state-code': 'IL',
      'address-latitude': String(latitude),
      'address-longitude': String(longitude),
      'address-time-zone-id': calendar.zone,
    });
  }
});
