import { addPlan } from '@demo/domains/plans/add-plan';
import { formatDay } from '@lib/dates/format-in-zone';
import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const RENTALS = '/browse/branches/1/equipment-rentals';

test('a rental takes the classification of its piece, and changes its status in place', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner', at: `${RENTALS}/new` });

  await screen.findByRole('combobox', { name: 'Equipment' });
  await pickOption(user, 'Equipment', /Milling Machine 1 \| ML-101/);
  await pickOption(user, 'Supplier', 'River Bend Machinery');
  await user.type(screen.getByLabelText(/^Planned end/), '12/15');
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await screen.findByRole('heading', { name: /Milling Machine 1/ });
  await pickOption(user, 'Status', 'Active');

  const rental = () => demo.db.all('equipment-rentals').at(-1);
  await waitFor(() => expect(rental()?.text('status')).toBe('active'));
  expect(rental()?.one('equipment-classification')?.text('name')).toBe('Milling Machine');
  // In June, the last December is nearer than the next one.
  expect(rental()?.text('end-on-planned')).toBe('2026-12-15');

  // The user reads which plans still expect the machine, also after leaving the page at once.
  const respond = demo.faults.hold({ method: 'PATCH' });
  await pickOption(user, 'Status', 'Complete');
  await visit('/about');
  respond();
  await screen.findByText(/^Milling Machine 1 is still on the crews of \d+ plans? to come/);
});

test('a rental that a colleague has ended meanwhile is cancelled only by another try', async () => {
  const { user, demo, clock } = await startApp({ as: 'planner', at: `${RENTALS}/1` });
  const rental = demo.db.get('equipment-rentals', 1);
  await screen.findByRole('combobox', { name: 'Status' });
  rental.set({ status: 'complete' });
  clock.advance(60_000);

  await pickOption(user, 'Status', 'Cancelled');
  await screen.findByText(/Somebody else has changed this meanwhile.*“Complete”/);
  expect(rental.text('status')).toBe('complete');

  await user.click(screen.getByRole('button', { name: /again|retry/i }));
  await waitFor(() => expect(rental.text('status')).toBe('cancelled'));
});

test('whoever cancels a rental reads which coming crews still expect the machine', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: `${RENTALS}/1` });
  const { db } = demo;
  db.add('equipment-requirements', {
    'job-production-plan': addPlan(db.get('job-sites', 1), { 'start-on': db.calendar.day(3) }),
    resource: db.get('equipment-rentals', 1).one('equipment'),
  });

  await pickOption(user, 'Status', 'Cancelled');
  await screen.findByText(/ is still on the crews of \d+ plans? to come/);
});

test('whoever enters another machine for a rental reads which coming crews still expect the former one', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: `${RENTALS}/1/edit` });
  const { db } = demo;
  const former = db.get('equipment-rentals', 1).one('equipment');
  db.add('equipment-requirements', {
    'job-production-plan': addPlan(db.get('job-sites', 1), { 'start-on': db.calendar.day(3) }),
    resource: former,
  });

  await pickOption(user, 'Equipment', /^Spare Roller/);
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await screen.findByText(new RegExp(`^${former?.text('nickname')} is still on the crews of`));
});

test('whoever ends a rental earlier reads which crews expect the machine after that', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: `${RENTALS}/1/edit` });
  const { db } = demo;
  const resource = db.get('equipment-rentals', 1).one('equipment');
  for (const place of db.where('equipment-requirements', { resource })) place.remove();
  for (const day of [2, 4])
    db.add('equipment-requirements', {
      'job-production-plan': addPlan(db.get('job-sites', 1), { 'start-on': db.calendar.day(day) }),
      resource,
    });

  const end = await screen.findByLabelText(/^Planned end/);
  await user.clear(end);
  await user.type(end, formatDay(db.calendar.day(3), 'M/D/YYYY'));
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await screen.findByText(/ is still on the crews of 1 plan after /);
});

test('a manager deletes a rental', async () => {
  const { user, demo, router } = await startApp({ as: 'planner', at: `${RENTALS}/1/edit` });

  await user.click(await screen.findByRole('button', { name: /^Delete/ }));
  await user.click(await screen.findByRole('button', { name: 'Confirm Delete' }));
  await waitFor(() => expect(router.current?.path).toBe(RENTALS));
  expect(demo.db.all('equipment-rentals').map(({ id }) => id)).not.toContain('1');
});

test('a member who is no manager cannot open a new rental', async () => {
  const { router, networkIdle } = await startApp({ as: 'operations', at: `${RENTALS}/new` });
  await networkIdle();

  await waitFor(() => expect(router.current?.path).not.toBe(`${RENTALS}/new`));
});

test('a machine that is kept longer than planned stays on the list', async () => {
  const { demo } = await startApp({
    at: RENTALS,
    prepare: ({ db }) =>
      db.get('equipment-rentals', 1).set({ status: 'active', 'end-on-planned': db.calendar.day(-1) }),
  });

  const machine = demo.db.get('equipment-rentals', 1).one('equipment')?.text('nickname') ?? 'none';
  expect(await screen.findByRole('list', { name: 'Rentals' })).toHaveTextContent(machine);
});

test('the list can leave out rentals that end later', async () => {
  const { demo, visit, networkIdle } = await startApp({ at: RENTALS });
  const rental = demo.db.get('equipment-rentals', 1);
  const machine = new RegExp(rental.one('equipment')?.text('nickname') ?? 'none');
  const { calendar } = demo.db;
  rental.set({ status: 'requested', 'end-on-planned': calendar.day(9) });

  await visit(`${RENTALS}?endOnMax=${calendar.day(8)}`);
  await networkIdle();
  expect(screen.queryByText(machine)).toBeNull();
  await visit(`${RENTALS}?endOnMax=${calendar.day(9)}`);
  await screen.findByText(machine);
});

test('the list hides inactive equipment, and a member joins the team', async () => {
  const { user, demo } = await startApp({
    at: RENTALS,
    prepare({ db }) {
      db.where('equipments', { nickname: 'Rented Roller' })[0]?.set({ 'is-active': false });
      db.add('broker-memberships', {
        organization: 'Broker|1',
        kind: 'operations',
        user: db.add('users', { name: 'Aaron Abbot' }),
      });
    },
  });

  expect(await screen.findByRole('list', { name: 'Rentals' })).not.toHaveTextContent('Rented Roller');
  await pickOption(user, 'Add a team member', 'Aaron Abbot');
  await within(screen.getByRole('list', { name: 'Rental team' })).findByText('Aaron Abbot');
  await waitFor(() =>
    expect(demo.db.all('broker-memberships').at(-1)?.flag('is-equipment-rental-team-member')).toBe(true),
  );
});
