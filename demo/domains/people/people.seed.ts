import type { Row, Values } from '@demo/database/row';
import { DEMO_USERS, type DemoUser } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { demoUsersSeed } from '../users/demo-users.seed';
import { addPerson } from './add-person';
import { branchListsSeed } from './branch-lists.seed';
import { addMember, membersOf, TITLES } from './members';

const PLANNER_COLORS = ['#2563eb', '#db2777', '#0d9488', '#d97706'];

/** The number of people of each customer and of each trucker, in a company of real size. */
const BUSY = { foremen: 28, others: 1000, drivers: 72 };

/** The organizations with their people: managers, dispatchers, planners, foremen and drivers. */
export const peopleSeed = seed('people', [demoUsersSeed, branchListsSeed], ({ db, random, scale }) => {
  const isBusy = scale === 'busy';
  const join = (user: DemoUser, type: string, values: Values) =>
    addMember(db.get(type, 1), db.get('users', DEMO_USERS[user].id), values);
  const hire = (organization: Row, count: number, values: (index: number) => Values) => {
    for (let index = 0; index < count; index++) {
      const user = addPerson(db);
      addMember(organization, user, {
        'external-employee-id': `E${1000 + Number(user.id)}`,
        ...values(index),
      });
    }
  };

  join('planner', 'brokers', { kind: 'manager', title: 'Operations Manager', 'is-rate-editor': true });
  join('operations', 'brokers', { title: 'Dispatcher' });
  join('customer', 'customers', { kind: 'manager', title: TITLES.planner, 'color-hex': '#7c3aed' });
  join('trucker', 'truckers', { kind: 'manager', title: 'Owner', 'can-see-rates-as-manager': true });
  join('driver', 'truckers', { title: TITLES.driver, 'drives-shift-type': 'day' });
  join('developer', 'developers', { kind: 'manager', title: 'Resident Engineer' });

  for (const broker of db.all('brokers')) {
    hire(broker, 1, () => ({ kind: 'manager', title: 'General Manager', 'is-admin': true }));
    hire(broker, 1, () => ({ title: 'Dispatcher', 'is-equipment-rental-team-member': true }));
    hire(broker, 1, () => ({ title: 'Billing Clerk', 'is-time-card-auditor': true }));
  }

  for (const customer of db.all('customers')) {
    const isFirst = customer.id === '1';
    hire(customer, 2, (index) => ({
      kind: 'manager',
      title: TITLES.planner,
      'color-hex': PLANNER_COLORS[(Number(customer.id) * 2 + index) % 4],
    }));
    hire(customer, 1, () => ({ kind: 'manager', title: 'Project Manager' }));
    hire(customer, isBusy ? BUSY.foremen : isFirst ? 4 : 2, () => ({ title: TITLES.foreman }));
    if (isBusy) hire(customer, BUSY.others, () => ({ title: 'Inspector' }));
  }

  for (const trucker of db.all('truckers')) {
    if (trucker.id !== '1')
      hire(trucker, 1, () => ({ kind: 'manager', title: 'Owner', 'can-see-rates-as-manager': true }));

    const drivers = isBusy ? BUSY.drivers : scale === 'large' ? 60 : trucker.flag('is-managed') ? 8 : 5;
    hire(trucker, drivers, (index) => ({
      title: TITLES.driver,
      'drives-shift-type': random.pick(['any', 'any', 'day', 'night']),
      ...(index === 0 && { 'can-see-rates-as-driver': true }),
    }));
  }

  hire(db.get('developers', 1), 2, () => ({ title: 'Inspector' }));

  for (const organization of db.all('organizations')) {
    const [manager, second] = membersOf(organization);
    organization.set({ 'default-operations-contact': manager, 'default-financial-contact': manager });
    if (organization.has('default-dispatch-contact'))
      organization.set({ 'default-dispatch-contact': second });
  }
});
