import { COMPANY_TIME_ZONE } from '@demo/database/calendar';
import type { Row, Rows, Values } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { type State, STATE_ZONES } from '../locations/states';

type Company = readonly [
  name: string,
  address: string,
  latitude: number,
  longitude: number,
  values: Values,
  state?: State,
];

const BROKERS: Company[] = [
  [
    'Fox Valley Materials',
    '1450 Quarry Road, Batavia',
    41.8512,
    -88.3095,
    {
      abbreviation: 'FVM',
      'help-text': 'Dispatch answers at (630) 555-0190 from 4:30 AM to 7 PM.',
      'is-managing-quality-control-requirements': true,
      'sets-shift-material-transaction-expectations': true,
      'make-trucker-report-card-visible-to-truckers': true,
      'active-equipment-rental-notification-days': [1, 3, 5],
    },
  ],
  [
    'Hudson Ridge Aggregates',
    '620 Limestone Road, White Plains',
    41.034,
    -73.7629,
    { abbreviation: 'HRA', 'primary-color': '#1f7a5c' },
    'NY',
  ],
];

const CUSTOMERS: Company[] = [
  [
    'Tri-Cities Paving',
    '880 Foundry Road, Geneva',
    41.8853,
    -88.2871,
    {
      broker: 1,
      'is-controlled-by-broker': true,
      'can-manage-crew-requirements': true,
      'is-expecting-crew-requirement-time-sheets': true,
      'allow-drivers-create-incidents': true,
      'dispatch-phone-number': '+13315550125',
      'send-lineup-summaries-to': ['dispatch@example.com', 'yard@example.com'],
    },
  ],
  [
    'Brightwater Excavating',
    '2310 Commerce Drive, St. Charles',
    41.9176,
    -88.2712,
    // This customer has no time zone.
    { broker: 1, 'can-manage-crew-requirements': true, 'default-time-zone-id': null },
  ],
  ['Halvorsen Road Builders', '75 Junction Avenue, Denver', 39.7561, -105.0075, { broker: 1 }, 'CO'],
  [
    'Palisade Line Asphalt',
    '410 Harvest Lane, New Rochelle',
    40.9115,
    -73.7824,
    { broker: 2, 'is-controlled-by-broker': true },
    'NY',
  ],
];

const TRUCKERS: Company[] = [
  [
    'Maldonado Trucking',
    '305 Depot Street, West Chicago',
    41.8848,
    -88.2039,
    {
      broker: 1,
      'color-hex': '#2563eb',
      'is-managed': true,
      'manage-driver-assignment-acknowledgement': true,
    },
  ],
  [
    'Fox Valley Fleet',
    '1460 Quarry Road, Batavia',
    41.8503,
    -88.3121,
    { broker: 1, 'color-hex': '#16a34a', 'is-managed': true, 'is-controlled-by-broker': true },
  ],
  [
    'Blackberry Creek Hauling',
    '92 Ridge Road, Elburn',
    41.8922,
    -88.4723,
    { broker: 1, 'color-hex': '#9333ea' },
  ],
  ['Ironwood Cartage', '1717 Canal Street, Aurora', 41.7706, -88.3101, { broker: 1, 'color-hex': '#ea580c' }],
  [
    'Red Gate Transport',
    '560 Airport Road, South Elgin',
    41.9942,
    -88.2923,
    { broker: 1, 'color-hex': '#dc2626' },
  ],
  [
    'Northern Tier Dump Service',
    '18 County Line Road, Port Chester',
    41.0018,
    -73.6657,
    { broker: 2, 'color-hex': '#0891b2' },
    'NY',
  ],
];

/** Branches 1-2, customers 1-4, truckers 1-6 and developer 1, each with its setting record. */
export const organizationsSeed = seed('organizations', [], ({ db, calendar }) => {
  const createdAt = calendar.at(-400, '09:00');
  const add = (kind: string, companies: Company[], exchange: number) => {
    for (const [index, company] of companies.entries()) {
      addCompany(db, kind, company).set({
        'phone-number': `+133155501${exchange + index}`,
        'created-at': createdAt,
      });
    }
  };

  add('broker', BROKERS, 10);
  add('customer', CUSTOMERS, 20);
  add('trucker', TRUCKERS, 30);

  db.get('broker-settings', 1).set({
    'default-time-card-approval-process': 'admin',
    'day-shift-assignment-reminder-time': '15:00',
    'night-shift-assignment-reminder-time': '11:00',
    'enable-user-sourced-site-events': true,
  });
  db.get('customer-settings', 2).set({ 'default-time-card-approval-process': 'field' });

  db.add('developers', {
    name: 'Riverbend County Highway Department',
    'company-name': 'Riverbend County Highway Department',
    'external-developer-id': 'RCHD',
    'weigher-seal-label': 'County Certified Weigher',
    'is-prevailing-wage-explicit': true,
    'default-time-zone-id': COMPANY_TIME_ZONE,
    broker: 1,
  });

  for (const [name, externalId] of [
    ['Millbrook School District', 'MSD'],
    ['Prairie Crossing Homes', 'PCH'],
  ]) {
    db.add('developers', {
      name,
      'company-name': name,
      'external-developer-id': externalId,
      'default-time-zone-id': COMPANY_TIME_ZONE,
      broker: 1,
    });
  }
});

function addCompany(
  db: Rows,
  kind: string,
  [name, street, latitude, longitude, values, state = 'IL']: Company,
): Row {
  const company = db.add(`${kind}s`, {
    'company-name': name,
    'is-active': true,
    'default-time-zone-id': STATE_ZONES[state],
    'company-address': `${street}, ${state}`,
    'company-address-formatted': `${street}, ${state}`,
    'company-address-latitude': String(latitude),
    'company-address-longitude': String(longitude),
    'company-address-time-zone-id': STATE_ZONES[state],
    ...values,
  });

  return addSetting(company);
}

export function addSetting(organization: Row): Row {
  const kind = organization.type.replace(/s$/, '');
  return organization.set({
    [`${kind}-setting`]: organization.db.add(`${kind}-settings`, { [kind]: organization }),
  });
}
