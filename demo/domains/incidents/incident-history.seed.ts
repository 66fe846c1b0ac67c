import { DEMO_USERS } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { membersOf } from '../people/members';
import { livePlanOf } from '../truck-movements/live-plan';
import { livePlanSeed } from '../truck-movements/live-plan.seed';
import { submitRequest } from './incident-requests';
import { settleIncident } from './incidents';
import { incidentsSeed } from './incidents.seed';

const TAGS = [
  ['Work zone', 'Traffic control, and the public near the crew'],
  ['Maintenance', 'Upkeep would have prevented it'],
  ['Paperwork', 'Permits, tickets and certificates'],
  ['Recurring', 'It has happened before'],
] as const;

const EVENTS = [
  [
    'safety',
    'near_miss',
    'customers',
    0,
    'A pickup passed the flagger without stopping.',
    'The flagger stood behind a curve',
  ],
  [
    'production',
    'plant',
    'material-sites',
    1,
    'The burner flamed out twice during start-up.',
    'The fuel filter was clogged',
  ],
  [
    'administrative',
    'trucking',
    'brokers',
    2,
    'Two trucks were dispatched with lapsed insurance certificates.',
  ],
  ['efficiency', 'over_trucking', 'customers', 3, 'Five trucks queued at the paver for most of the morning.'],
  ['liability', 'damage', 'truckers', 0, 'A loose stone cracked the windshield of a passing car.'],
  [
    'production',
    'equipment',
    'customers',
    1,
    'The breakdown roller lost its water spray.',
    'The nozzles were not cleaned',
  ],
  [
    'safety',
    'unsafe_condition',
    'material-sites',
    3,
    'The light over the load-out silo was out before dawn.',
  ],
] as const;

const DAYS_AGO = [0, 0, 0, 0, 1, 1, 2, 3, 5, 6, 8, 11, 13, 16, 19, 23, 27, 31, 36, 41, 47, 53, 59];
const SEVERITIES = ['medium', 'low', 'high'];

/** Two months of incidents that belong to no plan, with their tags, subscribers and a driver's pending request. */
export const incidentHistorySeed = seed(
  'incident-history',
  [incidentsSeed, livePlanSeed],
  ({ db, calendar }) => {
    const customer = db.get('customers', 1);
    const people = [...membersOf(customer).slice(0, 3), db.get('users', DEMO_USERS.operations.id)];

    const tags = TAGS.map(([name, description]) =>
      db.add('incident-tags', { name, description, slug: name.toLowerCase().replace(' ', '-') }),
    );

    for (const [index, daysAgo] of DAYS_AGO.entries()) {
      const [word, kind, subjectType, tagIndex, description, cause] =
        EVENTS[index % EVENTS.length] ?? EVENTS[0];
      const startAt = calendar.minutesAfter(-daysAgo * 1440 - 40 - (index % 4) * 25);

      const values = {
        kind,
        subject: db.get(subjectType, 1),
        'start-at': startAt,
        'end-at': calendar.minutesAfter(15 + (index % 3) * 10, startAt),
        'created-at': startAt,
        'created-by': people[index % people.length],
      };
      const incident = db.add(`${word}-incidents`, {
        ...values,
        description,
        status: daysAgo > 12 ? 'closed' : ['open', 'open', 'processing', 'open', 'parked'][index % 5],
        assignee: index % 3 === 2 ? null : people[(index + 1) % people.length],
      });

      if (incident.has('severity')) incident.set({ severity: SEVERITIES[index % 3], natures: ['property'] });
      if (incident.has('did-stop-work')) incident.set({ 'did-stop-work': index % 2 === 0 });
      settleIncident(incident);

      db.add('incident-tag-incidents', { incident, 'incident-tag': tags[tagIndex] });
      if (cause) db.add('root-causes', { incident, title: cause });
      if (kind === 'plant') {
        settleIncident(
          db.add('production-incidents', {
            ...values,
            parent: incident,
            description: 'The first loads left cold.',
          }),
        );
      }
    }

    db.add('incident-subscriptions', { broker: 1, user: DEMO_USERS.operations.id });
    db.add('incident-subscriptions', { customer, user: DEMO_USERS.customer.id, kind: 'near_miss' });
    db.add('customer-incident-default-assignees', {
      customer,
      kind: 'trucking',
      'default-assignee': DEMO_USERS.planner.id,
    });

    const driver = db.get('users', DEMO_USERS.driver.id);
    const shift = livePlanOf(db)
      .many('job-schedule-shifts.accepted-broker-tender-job-schedule-shift')
      .find((each) => each.one('seller-operations-contact') === driver);

    submitRequest(
      db.add('incident-requests', {
        'tender-job-schedule-shift': shift,
        'created-by': driver,
        description: 'Waited at the plant gate behind a stalled loader.',
        'start-at': calendar.minutesAfter(-150),
        'end-at': calendar.minutesAfter(-125),
      }),
    );
  },
);
