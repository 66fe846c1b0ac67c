import type { Row } from '@demo/database/row';
import { DEMO_USERS, type DemoUser } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { incidentsSeed } from '../incidents/incidents.seed';
import { materialSuppliersSeed } from '../materials/material-suppliers.seed';
import { membersOf } from '../people/members';
import { projectsSeed } from '../projects/projects.seed';
import { agendaSeed } from '../users/agenda.seed';
import { settleActionItem } from './action-items';

type Work = readonly [title: string, kind: string, description?: string, steps?: readonly string[]];

const BRANCH_WORK: Work[] = [
  [
    'Collect renewed insurance certificates',
    'administration',
    'Three truckers’ policies run out this month. **No certificate, no dispatch.**',
    ['List the policies that expire', 'Write to each trucker', 'File the new certificates'],
  ],
  [
    'Agree the night haul rates',
    'planning',
    'The ramp closures start soon, and two truckers have not answered.',
  ],
  ['Show new dispatchers the lineup board', 'training'],
  ['Chase last week’s missing tickets', 'administration'],
  ['Find two more live-bottom trailers', 'equipment'],
  [
    'Hold the backing safety talk',
    'safety',
    'For every driver who dumps into a paver.',
    ['Book the room', 'Print the sign-in sheet'],
  ],
  ['Review plant wait times', 'quality'],
  ['Update the after-hours phone list', 'administration'],
  ['Check tarps on all end dumps', 'equipment'],
  ['Set the holiday schedule', 'planning'],
  ['Close out the spring fuel surcharge', 'administration'],
  ['Post the detour map for drivers', 'safety'],
];

const CUSTOMER_WORK: Work[] = [
  [
    'Service the paver’s screed heaters',
    'equipment',
    'The left extension runs cold after an hour.',
    ['Order the elements', 'Book the mechanic', 'Test before the next shift'],
  ],
  ['Renew the lane closure permits', 'administration'],
  ['Calibrate the density gauge', 'quality'],
  ['Retrain the flaggers', 'training'],
  ['Replace the faded arrow board', 'safety'],
  ['Walk next week’s milling limits', 'planning'],
  ['Send core results to the inspector', 'quality'],
  ['Restock the first aid kits', 'safety'],
];

const SUPPLIER_WORK: Work[] = [
  ['Recertify the truck scale', 'quality', 'The state inspector needs two weeks’ notice.'],
  ['Repair the silo gate', 'equipment'],
  ['Repaint the truck route in the yard', 'safety'],
  ['Submit the new surface mix design', 'quality'],
  ['Plan the winter shutdown', 'planning'],
  ['Train the second scale operator', 'training'],
];

const DUE_IN_DAYS = [3, -4, 9, -1, 14, -12, 1, 21];
const PRIORITIES = ['high', 'medium', 'low', 'urgent', 'medium'];

export const actionItemsSeed = seed(
  'action-items',
  [agendaSeed, incidentsSeed, materialSuppliersSeed, projectsSeed],
  ({ db, calendar }) => {
    const people = (...users: DemoUser[]) => users.map((user) => db.get('users', DEMO_USERS[user].id));
    let count = 0;

    function add(
      organization: Row | undefined,
      team: Row[],
      [title, kind, description, steps = []]: Work,
      values = {},
    ) {
      const turn = count++;
      const dueIn = DUE_IN_DAYS[turn % DUE_IN_DAYS.length] ?? 0;
      const members = [...new Set([team[turn % team.length], team[0]])].flatMap((user) => user ?? []);

      const item = db.add('action-items', {
        title,
        kind,
        description,
        priority: PRIORITIES[turn % PRIORITIES.length],
        status: turn % 4 === 0 ? 'in_progress' : 'open',
        'due-on': calendar.day(dueIn),
        'completed-on': dueIn < -7 ? calendar.day(dueIn + 1) : null,
        'deleted-at': turn % 17 === 16 ? calendar.at(-2) : null,
        'responsible-organization': organization,
        'responsible-person': members[0],
        'created-by': team[0],
        'created-at': calendar.at(-15 - (turn % 20), '09:00'),
        ...values,
      });
      settleActionItem(item);
      item.set({ 'updated-at': calendar.at(-1 - (turn % 12), '15:00') });

      for (const [index, user] of members.entries()) {
        db.add('action-item-team-members', {
          'action-item': item,
          user,
          'is-responsible-person': index === 0,
        });
      }
      for (const [index, step] of steps.entries()) {
        db.add('action-item-line-items', {
          'action-item': item,
          title: step,
          status: index === 0 ? 'closed' : 'open',
        });
      }
    }

    for (const item of db.all('action-items')) settleActionItem(item);

    const branch = db.get('brokers', 1);
    const office = people('planner', 'operations');
    for (const work of BRANCH_WORK) add(branch, office, work);
    for (const work of SUPPLIER_WORK) add(db.get('material-suppliers', 1), people('supplier'), work);

    for (const customer of [db.get('customers', 1), db.get('customers', 2)]) {
      const team = membersOf(customer).slice(0, 3);
      for (const work of CUSTOMER_WORK.slice(customer.id === '1' ? 0 : 3)) add(customer, team, work);
    }

    for (const cause of db.all('root-causes').slice(0, 2)) {
      const source = cause.one('incident');
      add(
        source?.one('customer') ?? branch,
        office,
        [`Put right: ${cause.text('title').toLowerCase()}`, 'safety'],
        { source, 'root-cause': cause },
      );
    }

    for (const project of db.all('projects').slice(0, 2)) {
      add(branch, office, [`Confirm the haul routes for ${project.text('name')}`, 'planning'], {
        source: project,
        project,
        'deleted-at': null,
      });
    }
  },
);
