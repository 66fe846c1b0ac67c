import { seed } from '@demo/engine/seed';
import { range } from '@lib/lists/range';
import { type State, STATE_ZONES } from '../locations/states';
import { organizationsSeed } from '../people/organizations.seed';

type Site = readonly [
  customerId: number,
  name: string,
  street: string,
  city: string,
  latitude: number,
  longitude: number,
  state?: State,
];

const SITES: readonly Site[] = [
  [1, 'Orchard Street Resurfacing', '1200 Orchard Street', 'Aurora', 41.7712, -88.3618],
  [1, 'Ridge Road Widening', '3850 Ridge Road', 'St. Charles', 41.9263, -88.3405],
  [1, 'Prairie Crossing Subdivision', '410 Prairie Avenue', 'Sugar Grove', 41.7794, -88.4471],
  [1, 'Valley Airfield Taxiway B', '2200 Airport Road', 'West Chicago', 41.9071, -88.2489],
  [1, 'Millbrook High School Lots', '975 Millbrook Drive', 'Geneva', 41.8826, -88.3262],
  [1, 'Union Avenue Bridge Approach', '60 Union Avenue', 'South Elgin', 41.9952, -88.2937],
  [2, 'Granite Logistics Park', '5100 Granite Parkway', 'Yonkers', 40.9512, -73.8615, 'NY'],
  [2, 'Main Street Streetscape', '215 Main Street', 'Elburn', 41.8921, -88.4722],
  [3, 'Harvest Commons Shopping Center', '1740 Harvest Lane', 'Phoenix', 33.4279, -112.0421, 'AZ'],
  [3, 'Willow Lane Water Main', '630 Willow Lane', 'Elgin', 42.0311, -88.3126],
  [4, 'County Line Road Overlay', '8800 County Line Road', 'Mamaroneck', 40.9487, -73.7326, 'NY'],
  [4, 'Meadow Ridge Phase 2', '145 Meadow Drive', 'Scarsdale', 41.0051, -73.7846, 'NY'],
];

const SITE_COUNTS: Record<string, number> = { large: 300, busy: 2000 };

export const jobSitesSeed = seed('job-sites', [organizationsSeed], ({ db, calendar, random, scale }) => {
  const furtherSites = range(SITES.length + 1, SITE_COUNTS[scale] ?? 0).map((number): Site => {
    const [customerId, name, street, city, latitude, longitude, state] = random.pick(SITES);
    const near = (degrees: number) => random.decimal(degrees - 0.05, degrees + 0.05, 4);

    return [customerId, `${name}, Section ${number}`, street, city, near(latitude), near(longitude), state];
  });

  for (const [index, site] of [...SITES, ...furtherSites].entries()) {
    const [customerId, name, street, city, latitude, longitude, state = 'IL'] = site;
    const customer = db.get('customers', customerId);
    const address = `${street}, ${city}, ${state}`;
    const createdAt = calendar.at(-random.integer(20, 120), '09:00');

    db.add('job-sites', {
      name,
      customer,
      broker: customer.one('broker'),
      'external-job-number': `${calendar.today.slice(2, 4)}-${101 + index}`,
      'phone-number': index % 2 === 0 ? `+1630555${String(100 + index).padStart(4, '0')}` : null,
      notes: index === 0 ? 'Enter from the north end. The flagger will wave trucks in.' : null,
      'is-stockpiling': name.includes('Logistics'),
      // On this job, the city's inspector approves the time cards.
      'default-time-card-approval-process': name.startsWith('Union Avenue') ? 'field' : null,
      address,
      'address-formatted': address,
      'address-city': city,
      'address-state-code': state,
      'address-latitude': String(latitude),
      'address-longitude': String(longitude),
      'address-time-zone-id': STATE_ZONES[state],
      'created-at': createdAt,
      'updated-at': createdAt,
    });
  }
});
