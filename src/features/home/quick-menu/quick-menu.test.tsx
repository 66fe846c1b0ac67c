import type { DemoUser } from '@demo/demo-users';
import { QuickSearch } from '@features/shell/fast-menu/quick-search';
import { formatDay } from '@lib/dates/format-in-zone';
import { act, screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

async function openMenu(at = '/browse', as: DemoUser = 'planner') {
  const started = await startApp({ as, at });
  await started.user.click(screen.getByRole('button', { name: 'Quick menu' }));
  await screen.findByRole('textbox', { name: 'Find a record, then a page of it' });

  return started;
}

test("Shift+Enter fixes one of today's plans, then its page, which Enter opens", async () => {
  const { user, demo, router } = await openMenu();
  const plan = demo.db
    .where('job-production-plans', { 'start-on': demo.db.calendar.today })
    .find((each) => each.text('job-name') && !each.text('job-name').includes(':'));
  const name = plan?.text('job-name') ?? '';

  await user.keyboard(name);
  const results = within(screen.getByRole('list', { name: 'Results' }));
  await results.findByRole('link', { name: 'Broadcast' });
  while (!results.queryByRole('link', { name: 'Broadcast', current: true })) {
    const before = results.getByRole('link', { current: true });
    await user.keyboard('{ArrowRight}');
    if (results.getByRole('link', { current: true }) === before) await user.keyboard('{ArrowDown}');
  }

  await user.keyboard('{Shift>}{Enter}{/Shift}{ArrowDown}{ArrowDown}{ArrowDown}');
  expect(results.getAllByRole('listitem')).toHaveLength(1);
  await user.keyboard('{Shift>}{Enter}{/Shift}{Enter}');
  await waitFor(() => expect(router.current?.path).toMatch(/job-production-plans\/\d+\/broadcast-messages$/));
});

test('a ticket is found by its number, and a void one only when it is asked for', async () => {
  const { user, demo } = await openMenu();
  const ticket = demo.db.all('material-transactions').find((row) => row.text('ticket-number').length > 3);
  ticket?.set({ status: 'invalidated' });

  await user.click(screen.getByRole('button', { name: 'Find By Ticket Number' }));
  expect(screen.getByRole('textbox')).toHaveFocus();
  await user.type(screen.getByRole('textbox'), ticket?.text('ticket-number') ?? '');
  await screen.findByText('No tickets found');
  await user.click(screen.getByRole('switch', { name: 'Show void tickets' }));
  expect(await screen.findByText('Void')).toBeVisible();
});

test("a trucker's people open a ticket that they found by its number", async () => {
  const { user, demo, router } = await openMenu('/browse', 'trucker');
  const ticket = demo.db
    .all('material-transactions')
    .find((row) => row.one('trip.tender-job-schedule-shift.accepted-trucker')?.id === '1');
  const number = ticket?.text('ticket-number') ?? '';

  await user.click(screen.getByRole('button', { name: 'Find By Ticket Number' }));
  await user.type(screen.getByRole('textbox'), number);
  await user.click(await screen.findByRole('link', { name: number }));
  await waitFor(() =>
    expect(router.current?.path).toMatch(/truckers\/1\/shifts\/\d+\/material-transactions/),
  );
});

test('the organization in view comes first, and two colons name one of its pages', async () => {
  const { user, demo } = await openMenu('/browse/branches/1');
  const branch = demo.db.get('brokers', '1').text('company-name');

  const results = within(screen.getByRole('list', { name: 'Results' }));
  expect(results.getAllByRole('listitem')[0]).toHaveTextContent(branch);

  // "Driver Day Status" also fits, and stands before it.
  await user.type(screen.getByRole('textbox'), `${branch}:Driver Days:`);
  expect(results.getByRole('link')).toHaveTextContent('Driver Days');
});

test("a fixed customer's rates are found by what follows the colon", async () => {
  const { user, demo } = await openMenu('/browse/branches/1/customers/1');
  const { db } = demo;
  const customer = db.get('customers', '1').text('company-name');
  const agreement = db.add('rate-agreements', {
    name: 'Zinc haul',
    buyer: 'Customer|1',
    seller: 'Broker|1',
    status: 'active',
  });
  db.add('rates', { name: 'Zinc by night', rated: agreement, status: 'active' });

  // The beginning of a name is enough.
  await user.type(screen.getByRole('textbox'), `${customer.slice(0, -1).toLowerCase()}:zinc`);
  expect(screen.queryByText('No rates found')).toBeNull();
  const found = within(await screen.findByRole('list', { name: 'Rate agreements and rates' }));
  expect(await found.findByRole('link', { name: 'Zinc haul' })).toHaveAttribute(
    'href',
    `#/browse/branches/1/customers/1/rate-agreements/${agreement.id}`,
  );
  await user.click(found.getByRole('link', { name: 'Zinc by night' }));
  await waitFor(() => expect(screen.queryByRole('dialog', { name: 'Quick menu' })).toBeNull());
});

test.each([
  ['driver', 'truckers'],
  ['customer', 'customers'],
] as const)('a %s, who may not open the rate agreements, is offered no rates either', async (as, type) => {
  const { user, demo } = await openMenu(`/browse/branches/1/${type}/1`, as);

  await user.type(screen.getByRole('textbox'), `${demo.db.get(type, 1).text('company-name')}:`);
  expect(within(screen.getByRole('list', { name: 'Results' })).getAllByRole('listitem')).toHaveLength(1);
  expect(screen.queryByText(/find rates/)).toBeNull();
});

test('a fixed driver day shows its last comments, and a material the mix design of today', async () => {
  const { user, demo } = await openMenu();
  const { db } = demo;
  const day = db
    .where('trucker-shift-sets', { 'start-on': db.calendar.today })
    .find((each) => each.one('driver') && each.one('trucker'));
  for (const body of ['One', 'Two', 'Three', 'Four'])
    db.add('comments', { commentable: day, body, 'created-at': db.calendar.at(0, '06:00') });

  const fix = async (name = '', detail = '') => {
    const field = screen.getByRole('textbox');
    await user.clear(field);
    await user.type(field, name);
    await screen.findByText(`${name} - ${detail}`);
    await user.type(field, ` - ${detail}:`);
  };

  await fix(day?.one('driver')?.text('name'), formatDay(db.calendar.today, 'L'));
  const comments = within(await screen.findByRole('list', { name: 'Comments' }));
  await waitFor(() => expect(comments.getAllByRole('listitem')).toHaveLength(3));
  await user.click(screen.getByRole('button', { name: 'Show all 4 comments' }));
  expect(comments.getAllByRole('listitem')).toHaveLength(4);

  const design = db.all('material-mix-designs').find((each) => each.one('material-type.material-supplier'));
  const type = design?.one('material-type');
  await fix(type?.text('display-name'), type?.text('external-material-type-id'));
  expect(await screen.findByText('In effect today')).toBeVisible();
});

test('a fixed user is added to another organization, and stays fixed', async () => {
  const { user, demo } = await openMenu('/browse/branches/1');
  const { db } = demo;
  const name = db.get('users', 5).text('name');
  const customer = db.add('customers', { 'company-name': 'Zinc & Sons', broker: 1, 'is-active': true });

  const field = screen.getByRole('textbox');
  await user.type(field, name);
  await within(screen.getByRole('list', { name: 'Results' })).findByText(name);
  await user.type(field, ': else');
  await user.click(await screen.findByRole('button', { name: 'New Membership' }));
  await pickOption(user, 'Customer', 'Zinc & Sons');
  await user.click(
    within(screen.getByRole('dialog', { name: 'New Membership' })).getByRole('button', { name: 'Create' }),
  );

  expect(
    await within(screen.getByRole('list', { name: 'Memberships' })).findByText('Zinc & Sons'),
  ).toBeVisible();
  expect(field).toHaveValue(`${name}:`);
  expect(db.where('memberships', { user: 5, organization: customer })).toHaveLength(1);
});

test('an operations member of a branch, who may not open its users, cannot add one to it here either', async () => {
  const { user, demo } = await openMenu('/browse/branches/1', 'operations');
  const name = demo.db.get('users', 5).text('name');

  const field = screen.getByRole('textbox');
  await user.type(field, name);
  await within(screen.getByRole('list', { name: 'Results' })).findByText(name);
  await user.type(field, ':');
  await user.click(await screen.findByRole('button', { name: 'New Membership' }));
  const dialog = within(screen.getByRole('dialog', { name: 'New Membership' }));
  await user.click(dialog.getByRole('radio', { name: 'Branch' }));
  await user.click(dialog.getByRole('button', { name: 'Create' }));

  await dialog.findAllByText(/^Only a manager of the branch/);
  expect(demo.db.where('broker-memberships', { user: 5 })).toEqual([]);
});

test('another screen opens the menu with a text', async () => {
  const { app, demo } = await startApp({ as: 'planner', at: '/browse' });
  const customer = demo.db.get('customers', '1').text('company-name');

  act(() => app.use(QuickSearch).open(customer));
  expect(await screen.findByRole('textbox')).toHaveValue(customer);
  const results = within(screen.getByRole('list', { name: 'Results' }));
  expect((await results.findAllByText(customer))[0]).toBeVisible();
});
