import { DEMO_USERS } from '@demo/demo-users';
import { addMember } from '@demo/domains/people/members';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { SessionUser } from '@session/user/session-user';
import { waitFor, screen } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';
import { searchMemberships } from './search-memberships';
import { isVisibleTo, loadUserMemberships } from './user-memberships';

const MEMBERS = '/browse/branches/1/memberships';

const textbox = (name: string) => screen.findByRole('textbox', { name });

test.each([
  ['ANN', ['Ann Lee']],
  ['@X.co', ['Ann Lee']],
  ['5550', ['Bo Ray']],
  ['312-555-01', ['Bo Ray']],
  ['(312) 555 0199', ['Bo Ray']],
  ['070 12', ['Nils Berg']],
  ['foreman', ['Bo Ray']],
  ['', ['Ann Lee', 'Bo Ray', 'Nils Berg']],
])('members are searched by name, address, number and title: "%s"', (text, names) => {
  const members = [
    { title: null, user: { name: 'Ann Lee', emailAddress: 'lee@x.co', mobileNumber: null } },
    { title: 'Foreman', user: { name: 'Bo Ray', emailAddress: null, mobileNumber: '+13125550199' } },
    { title: null, user: { name: 'Nils Berg', emailAddress: null, mobileNumber: '+46 (0)70 123 45 67' } },
  ];

  expect(searchMemberships(members, text).map(({ user }) => user.name)).toEqual(names);
});

test('typing on past a known address adds the new person, once, even after a refusal', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: `${MEMBERS}/new`,
    prepare: ({ db }) => db.add('users', { name: 'Ann Known', 'email-address': 'ann@x.co' }),
  });

  await user.type(await textbox('Email address'), 'ann@x.co');
  expect(await screen.findByText('Ann Known')).toBeVisible();

  demo.faults.add({
    method: 'POST',
    path: '/v1/broker-memberships',
    status: 422,
    detail: 'Not now',
    times: 1,
  });
  await user.type(await textbox('Email address'), 'm');
  await user.type(await textbox('Name'), 'Ann New{Enter}');
  await screen.findByText('Not now');

  await user.click(screen.getByRole('button', { name: 'Save' }));
  await screen.findByRole('heading', { name: 'Ann New' });

  const anns = demo.db.all('users').filter((row) => row.text('email-address').startsWith('ann@x.'));
  expect(anns.map((row) => [row.text('email-address'), row.many('memberships').length])).toEqual([
    ['ann@x.co', 0],
    ['ann@x.com', 1],
  ]);
});

test('the members show although their organization cannot say who its contacts are', async () => {
  await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/1/memberships',
    prepare: ({ faults }) => faults.add({ path: /^\/v1\/customers\?filter\[id\]/, status: 500 }),
  });
  await screen.findByRole('list', { name: 'Members' });
});

test('whoever is found only at the save is shown first, and gets no second account', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: `${MEMBERS}/new` });
  await user.type(await textbox('Email address'), 'ann@x.co');
  await user.type(await textbox('Name'), 'Ann New');
  await screen.findByText('A new account is made in this name.');

  demo.db.add('users', { name: 'Ann Lee', 'email-address': 'ann@x.co' });
  await user.click(screen.getByRole('button', { name: 'Save' }));
  expect(await screen.findByText(/belongs to Ann Lee. Save again/)).toBeVisible();
  expect(demo.db.where('memberships', { user: demo.db.where('users', { name: 'Ann Lee' })[0] })).toEqual([]);

  await user.click(screen.getByRole('button', { name: 'Save' }));
  await screen.findByRole('heading', { name: 'Ann Lee' });
  expect(demo.db.where('users', { 'email-address': 'ann@x.co' })).toHaveLength(1);
});

test('a new person becomes a member, although the form is left while their account is made', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner', at: `${MEMBERS}/new` });
  await user.type(await textbox('Name'), 'Ann New');
  await user.type(await textbox('Title'), 'Foreman');

  const release = demo.faults.hold({ method: 'POST', path: '/v1/users' });
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(demo.requests.at(-1)).toMatchObject({ method: 'POST', address: '/v1/users' }));
  await visit(MEMBERS);
  release();

  await waitFor(() => {
    const [person] = demo.db.where('users', { name: 'Ann New' });
    expect(person?.many('memberships').map((row) => row.text('title'))).toEqual(['Foreman']);
  });
});

test('a submit waits for the lookup, and does not add a member twice', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: `${MEMBERS}/new` });

  await user.type(await textbox('Mobile number'), '312 555 0108{Enter}');

  expect(await screen.findByText(/already has a membership with this organization/)).toBeVisible();
  expect(demo.db.get('users', 8).many('memberships')).toHaveLength(1);
});

test('whoever takes a driver out of the company learns first of the shifts that he would leave', async () => {
  const { demo, visit } = await startApp({ as: 'trucker' });
  const [membership] = demo.db.where('trucker-memberships', { user: 5 });
  membership?.set({ 'external-employee-id': 'E-77' });

  await visit(`/browse/branches/1/truckers/1/memberships/${membership?.id}/edit/destroy`);
  expect(await screen.findByRole('alert')).toHaveTextContent(
    /^\d+ shifts? ahead.*Dale Kowalczyk stays the driver/,
  );
  expect(screen.getByText('Employee ID E-77 goes with it')).toBeVisible();
});

test.each([
  [
    'Carl Brennan',
    /stays the planner of \d+ plans to come, the manager of 1 project, responsible for \d open action items, the assignee of new incidents, the operations contact, and the financial contact\./,
  ],
  [
    'Russ Rourke',
    /stays the manager of 1 project, on the crews of \d+ plans to come, the assignee of new incidents, and an active laborer, whom new crews can get\./,
  ],
])('whoever takes %s out of the company learns first of what he is still named for', async (name, duties) => {
  const { demo, visit } = await startApp({ as: 'planner' });
  const [user] = demo.db.where('users', { name });
  const [membership] = demo.db.where('customer-memberships', { user });
  demo.db.all('customer-incident-default-assignees')[0]?.set({ 'default-assignee': user });
  demo.db.get('projects', 1).set({ 'project-manager': user });

  // If one contact or the templates cannot be loaded, the other duties still show.
  demo.faults.add({ path: /is-template\]=true/, status: 403, detail: 'Not allowed' });
  demo.faults.add({ path: '/default-dispatch-contact', status: 404, detail: 'Gone' });
  await visit(`/browse/branches/1/customers/1/memberships/${membership?.id}/edit/destroy`);
  expect(await screen.findByRole('alert')).toHaveTextContent(duties);
});

test('whoever takes a planner out of the branch learns first of the plans that name them', async () => {
  await startApp({
    as: 'planner',
    at: `${MEMBERS}/9001/edit/destroy`,
    prepare: ({ db }) =>
      addMember(db.get('brokers', 1), db.get('users', DEMO_USERS.customer.id), { id: 9001 }),
  });

  expect(await screen.findByRole('alert')).toHaveTextContent(
    /stays the planner of \d+ plans to come, the planner of 1 template, and responsible for \d open action items\./,
  );
});

test('whoever suspends a driver reads which shifts the driver still has', async () => {
  const { user, app, demo, visit } = await startApp({ as: 'trucker' });
  const [membership] = demo.db.where('trucker-memberships', { user: 5 });
  await visit(`/browse/branches/1/truckers/1/memberships/${membership?.id}`);

  await user.click(await screen.findByRole('button', { name: 'Edit Suspended from driving' }));
  await user.click(screen.getByRole('radio', { name: 'Yes' }));
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() =>
    expect(flashTexts(app)).toEqual([
      expect.stringMatching(/^Dale Kowalczyk still has \d+ shifts ahead, next on Wed, Jun 10/),
    ]),
  );
});

test('a refused default contact is taken off the organization, and a granted one is stored', async () => {
  const { user, demo, store } = await startApp({
    as: 'planner',
    at: `${MEMBERS}/9001`,
    prepare: ({ db }) => addMember(db.get('brokers', 1), db.get('users', 9), { id: 9001 }),
  });
  const toggle = await screen.findByRole('switch', { name: 'Financial Contact' });
  const stored = () => demo.db.get('brokers', 1).one('default-financial-contact')?.id;

  demo.faults.add({ method: 'PATCH', path: '/v1/brokers', status: 422, detail: 'Not her', times: 1 });
  await user.click(toggle);
  await screen.findByText('Not her');
  expect(toggle).not.toBeChecked();
  expect(store.peek('broker', '1')?.defaultFinancialContactId).toBe(stored());

  await user.click(toggle);
  await waitFor(() => expect(stored()).toBe('9'));

  await user.click(toggle);
  await waitFor(() => expect(stored()).toBeUndefined());
});

test("a member's refused color is taken off the membership", async () => {
  const { user, demo, store } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/1/memberships/9001',
    prepare: ({ db }) =>
      addMember(db.get('customers', 1), db.get('users', 9), { id: 9001, 'color-hex': '#111111' }),
  });

  demo.faults.add({ method: 'PATCH', path: '/v1/customer-memberships', status: 422, detail: 'Taken' });
  await user.click(await screen.findByRole('button', { name: 'Edit Color' }));
  await user.click(await screen.findByRole('radio', { name: 'Blue' }));

  expect(await screen.findByText('Taken')).toBeVisible();
  expect(store.peek('customer-membership', '9001')?.colorHex).toBe('#111111');
});

test.each([
  ['Email address', 'nonsense', /must be a valid email address/],
  ['Email address', 'planner@example.com', /already exists with this contact method/],
  ['Mobile number', '123', /must be a valid phone number/],
  ['Name', ' ', /can't be blank/],
])("a member's page refuses as %s what the person's form refuses: %s", async (label, text, refusal) => {
  const { user, demo } = await startApp({ as: 'planner', at: '/browse/branches/1/truckers/1/memberships' });
  await user.click(await screen.findByRole('link', { name: 'Emilio Hollis' }));

  await user.click(await screen.findByRole('button', { name: `Edit ${label}` }));
  const field = await textbox(label);
  await user.clear(field);
  await user.type(field, `${text}{Enter}`);

  expect(await screen.findByText(refusal)).toBeVisible();
  expect(field).toHaveValue(text.trim());
  expect(demo.requests.filter(({ method }) => method === 'PATCH')).toEqual([]);
});

test('a membership is edited although its user has a number from abroad', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: `${MEMBERS}/9001/edit`,
    prepare({ db }) {
      const guest = db.add('users', { name: 'Nils Berg', 'mobile-number': '+46 70 123 45 67' });
      addMember(db.get('brokers', 1), guest, { id: 9001 });
    },
  });

  await user.type(await textbox('Title'), 'Advisor{Enter}');

  await waitFor(() => expect(demo.db.get('broker-memberships', 9001).text('title')).toBe('Advisor'));
});

test('a number that is taken off a member is gone, and not an empty text', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: '/browse/branches/1/truckers/1/memberships' });
  await user.click(await screen.findByRole('link', { name: 'Emilio Hollis' }));

  await user.click(await screen.findByRole('button', { name: 'Edit Mobile number' }));
  await user.clear(await textbox('Mobile number'));
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await waitFor(() => expect(screen.queryByRole('textbox', { name: 'Mobile number' })).toBeNull());
  expect(demo.db.where('users', { name: 'Emilio Hollis' })[0]?.get('mobile-number')).toBeNull();
});

test('where contact details are restricted, an operations member finds only their own', async () => {
  const { demo, visit } = await startApp({
    as: 'customer',
    prepare({ db }) {
      db.where('broker-settings', { broker: 1 })[0]?.set({ 'restrict-contact-info-visibility': true });
      for (const each of db.all('customer-memberships')) each.set({ kind: 'operations' });
    },
  });
  const phones = () => screen.queryAllByText(/^\(\d{3}\) \d{3}-\d{4}$/).map((each) => each.textContent);

  await visit(`/browse/users/${demo.db.where('users', { name: 'Russ Rourke' })[0]?.id}`);
  await screen.findByText('Mobile number');
  expect(phones()).toEqual([]);

  await visit('/browse/users/1/edit');
  await textbox('Name');
  expect(screen.queryByRole('textbox', { name: 'Mobile number' })).toBeNull();

  // The viewer is the planner of this plan.
  await visit('/browse/branches/1/customers/1/job-production-plans/1');
  await screen.findByText('Foreman');
  expect(phones()).toEqual(['(312) 555-0103']);
});

test("where contact details are restricted, a trucker's dispatcher still calls their own driver", async () => {
  const { demo, visit } = await startApp({
    as: 'trucker',
    prepare({ db }) {
      db.where('broker-settings', { broker: 1 })[0]?.set({ 'restrict-contact-info-visibility': true });
      for (const each of db.all('trucker-memberships')) each.set({ kind: 'operations' });
    },
  });
  const { shift } = addWorkingShift(demo.db, demo.db.calendar.minutesAfter(60));
  const driver = shift.one('seller-operations-contact');
  driver?.set({ 'mobile-number': '+13125550177' });

  await visit(`/browse/branches/1/truckers/${shift.one('tender.seller')?.id}/shifts/${shift.id}`);
  await screen.findAllByText('(312) 555-0177');
});

test.each([
  ['customer', 'Trucker|1', { list: ['Teresa Maldonado'], page: false }],
  ['trucker', 'Trucker|1', { list: ['Teresa Maldonado', 'Dale Kowalczyk'], page: true }],
  ['trucker', 'Trucker|2', { list: null, page: false }],
  ['driver', 'Trucker|1', { list: null, page: true }],
  ['planner', 'Trucker|1', { list: ['Teresa Maldonado', 'Dale Kowalczyk'], page: true }],
] as const)(
  'where customers may not call drivers, it shows whose numbers the %s (of %s) reads',
  async (as, organization, { list, page }) => {
    const { demo, visit } = await startApp({
      as,
      prepare({ db }) {
        db.get('brokers', 1).set({ 'can-customers-see-driver-contact-information': false });
        db.where('trucker-memberships', { user: DEMO_USERS.trucker.id })[0]?.set({ organization });
        for (const { id } of [DEMO_USERS.trucker, DEMO_USERS.driver])
          db.get('users', id).set({ 'mobile-number': `+1312555900${id}` });
      },
    });
    const shows = (id: number) => screen.queryAllByText(new RegExp(`555-900${id}`)).length > 0;
    const [membership] = demo.db.where('trucker-memberships', { user: DEMO_USERS.driver.id });

    if (list) {
      await visit('/browse/branches/1/truckers/1/memberships');
      await screen.findByText('Dale Kowalczyk');
      expect(
        [DEMO_USERS.trucker, DEMO_USERS.driver].filter(({ id }) => shows(id)).map(({ name }) => name),
      ).toEqual(list);

      await visit(`/browse/branches/1/truckers/1/memberships/${membership?.id}`);
      await screen.findByText('Sees rates as a driver');
      expect(shows(DEMO_USERS.driver.id)).toBe(page);
    }

    for (const address of ['', '/info']) {
      await visit(`/browse/users/${DEMO_USERS.driver.id}${address}`);
      await screen.findByText('Mobile number');
      expect(shows(DEMO_USERS.driver.id)).toBe(page);
    }
  },
);

test('removal from every organization stops at a refusal, and can be taken up again', async () => {
  const { user, demo, router } = await startApp({
    as: 'planner',
    at: `${MEMBERS}/9001`,
    prepare({ db }) {
      addMember(db.get('brokers', 1), db.get('users', 9), { id: 9001 });
      addMember(db.get('truckers', 2), db.get('users', 9));
    },
  });
  const left = () => demo.db.get('users', 9).many('memberships');

  async function remove() {
    await user.click(await screen.findByRole('button', { name: 'Remove from Every Organization' }));
    await user.click(await screen.findByRole('button', { name: 'Remove' }));
  }

  demo.faults.add({
    method: 'DELETE',
    path: '/v1/broker-memberships',
    status: 422,
    detail: 'In use',
    times: 1,
  });
  await remove();
  await screen.findByText('In use');
  expect(left().map(({ id }) => id)).toEqual(['9001']);

  await remove();
  await waitFor(() => expect(router.current?.path).toBe(MEMBERS));
  expect(left()).toEqual([]);
});

test.each([
  [DEMO_USERS.driver, /\d+ shifts? ahead would keep Dale Kowalczyk as the driver/],
  [
    DEMO_USERS.customer,
    /Carl Brennan stays the planner of \d+ plans to come, the planner of 1 template, responsible for \d open action items, the operations contact/,
  ],
])(
  'whoever removes $name from every organization learns first of what he would leave',
  async ({ id }, text) => {
    const { user } = await startApp({
      as: 'planner',
      at: `${MEMBERS}/9001`,
      prepare: ({ db }) => addMember(db.get('brokers', 1), db.get('users', id), { id: 9001 }),
    });

    await user.click(await screen.findByRole('button', { name: 'Remove from Every Organization' }));
    expect(await screen.findByRole('alertdialog')).toHaveTextContent(text);
  },
);

test("a member of customer 1 sees another's membership there, but not in trucker 1", async () => {
  const { app, demo } = await startSession({ as: 'customer' });
  for (const type of ['customers', 'truckers']) addMember(demo.db.get(type, 1), demo.db.get('users', 9));

  const viewer = app.use(SessionUser);
  await viewer.membershipOptions.wait();
  const visible = (await loadUserMemberships(app, '9')).filter((each) => isVisibleTo(viewer, each));

  expect(visible.map(({ modelName }) => modelName)).toEqual(['customer-membership']);
});

test('a default contact’s switch is on although the server sent only a link to the contact', async () => {
  const { demo, visit } = await startApp({
    prepare: ({ db }) =>
      db.get('brokers', 1).set({ 'default-financial-contact': db.all('broker-memberships')[0]?.one('user') }),
  });
  await visit(`${MEMBERS}/${demo.db.all('broker-memberships')[0]?.id}`);

  expect(await screen.findByRole('switch', { name: 'Financial Contact' })).toBeChecked();
});

test("a driver's membership says that they are on a shift now, and which shifts they drive", async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const [membership] = demo.db.where('trucker-memberships', { user: DEMO_USERS.driver.id });

  await visit(`/browse/branches/1/truckers/1/memberships/${membership?.id}`);
  await screen.findByText('On a shift');

  await user.click(screen.getByRole('button', { name: 'Edit Drives shifts' }));
  await pickOption(user, 'Drives shifts', 'Night');
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await screen.findByText('Night');
  expect(membership?.text('drives-shift-type')).toBe('night');
});
