import { addMember } from '@demo/domains/people/members';
import { formatDay } from '@lib/dates/format-in-zone';
import { screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { press } from '@testing/press';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const SUPPLIERS = '/browse/branches/1/material-suppliers';

test("a new supplier takes the branch's rules for material types, and opens", async () => {
  const { user, demo, router } = await startApp({
    as: 'planner',
    at: `${SUPPLIERS}/new`,
    prepare: ({ db }) =>
      db.get('broker-settings', 1).set({ 'plan-requires-site-specific-material-types': true }),
  });

  await user.type(await screen.findByRole('textbox', { name: /^Name/ }), 'Heron Sand');
  press('Save');

  await waitFor(() => expect(router.current?.address).toMatch(/material-suppliers\/\d+$/));
  const [added] = demo.db.where('material-suppliers', { name: 'Heron Sand' });
  expect(added?.flag('plan-requires-site-specific-material-types')).toBe(true);
});

test.each([
  SUPPLIERS,
  `${SUPPLIERS}/2/material-sites/3`,
  '/browse/material-suppliers',
  '/browse/branches/1/material-purchase-orders',
])("a supplier's staff are refused at %s", async (at) => {
  const { app } = await startApp({ as: 'supplier', at });

  await waitFor(() => expect(JSON.stringify(flashTexts(app))).toContain('You do not have permission'));
});

test('a manager who deletes their own supplier is led home, and not to a list that refuses them', async () => {
  const { user, app, router } = await startApp({
    as: 'supplier',
    at: `${SUPPLIERS}/901/edit/destroy`,
    prepare({ db }) {
      const [manager] = db.where('users', { 'email-address': 'supplier@example.com' });
      const heron = db.add('material-suppliers', { id: 901, name: 'Heron Sand', broker: 1 });
      if (manager) addMember(heron, manager, { kind: 'manager' });
    },
  });

  await user.click(await screen.findByRole('button', { name: 'Delete Material Supplier' }));

  await waitFor(() => expect(router.current?.address).toBe('/browse'));
  expect(flashTexts(app)).toEqual(['Heron Sand has been deleted.']);
});

test('the plans of a day open on today, and a supplier without an active site shows none', async () => {
  const { demo } = await startApp({
    as: 'supplier',
    at: `${SUPPLIERS}/1/plans?startDate=soon`,
    prepare({ db }) {
      for (const site of db.get('material-suppliers', 1).many('material-sites'))
        site.set({ 'operating-status': 'inactive' });
    },
  });

  await screen.findByText('No plans on this day');
  screen.getByRole('button', { name: formatDay(demo.db.calendar.today, 'ddd, MMM D, YYYY') });
});

test("the branch's sites are narrowed without a request, and a new site type clears the supplier", async () => {
  const { user, demo, networkIdle } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/material-sites',
  });
  await screen.findByText('Batavia Quarry');
  await networkIdle();
  const requestCount = demo.requests.length;

  await pickOption(user, 'Material supplier', 'Kestrel Asphalt Products');
  await waitFor(() => expect(screen.queryByText('Batavia Quarry')).toBeNull());

  await user.click(screen.getByText('Fixed'));
  await screen.findByText('Batavia Quarry');
  expect(demo.requests).toHaveLength(requestCount);
});

test("a supplier's staff read its settings, which only its managers can change", async () => {
  const { visit } = await startApp({
    as: 'supplier',
    at: `${SUPPLIERS}/1/base-materials-requiring-mix-design`,
    prepare({ db }) {
      for (const each of db.where('material-supplier-memberships', { user: 6 }))
        each.set({ kind: 'operations' });
    },
  });

  await screen.findByText(/base material types require/);
  expect(screen.queryByRole('combobox')).toBeNull();

  await visit(`${SUPPLIERS}/1/integrations`);
  expect(await screen.findByRole('switch', { name: 'Ticket integration' })).toBeDisabled();
});
