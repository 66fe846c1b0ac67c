import { screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { press } from '@testing/press';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const SITES = '/browse/branches/1/material-suppliers/1/material-sites';

test("a supplier that asks for its own types is offered no generic ones for a site's materials", async () => {
  const { user, visit } = await startApp({
    as: 'planner',
    at: `${SITES}/1/edit`,
    prepare: ({ db }) =>
      db.get('material-suppliers', 1).set({ 'plan-requires-supplier-specific-material-types': true }),
  });

  // The form of the site offers generic types, too, so these are in the store from now on.
  await user.click(await screen.findByRole('combobox', { name: /^Supplies/ }));
  await screen.findByRole('option', { name: /^CA-7 Clean Stone|^Aggregate/ });
  await user.keyboard('{Escape}');

  await visit(`${SITES}/1/material-types/edit`);
  await user.click(await screen.findByRole('combobox', { name: /^Supplies/ }));
  await screen.findByRole('option', { name: /^N50 Surface/ });
  expect(screen.queryByRole('option', { name: /^Aggregate/ })).toBeNull();
});

test("a site's vendor number is saved with it, and dropped when the user leaves", async () => {
  const { user, demo, router, visit } = await startApp({ as: 'planner', at: `${SITES}/1/edit` });

  await user.type(await screen.findByRole('textbox', { name: /^Vendor ID/ }), 'V-8');
  await visit(`${SITES}/1`);
  await visit(`${SITES}/1/edit`);
  await waitFor(() => expect(screen.getByRole('textbox', { name: /^Vendor ID/ })).toHaveValue(''));

  await user.type(screen.getByRole('textbox', { name: /^Vendor ID/ }), 'V-9');
  press('Save');

  await waitFor(() => expect(router.current?.address).toBe(`${SITES}/1`));
  expect(demo.db.where('broker-vendors', { 'external-accounting-broker-vendor-id': 'V-9' })).toHaveLength(1);
});

test('what drivers need to know of a plant can be entered', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: `${SITES}/1/edit` });

  for (const [name, text] of [
    ['Phone number', '630 555 0142'],
    ['CB channel', '19'],
    ['Notes', 'Scale closes at 4 PM'],
  ] as const) {
    await user.clear(await screen.findByRole('textbox', { name }));
    await user.type(screen.getByRole('textbox', { name }), text);
  }
  press('Save');

  await screen.findByText('Scale closes at 4 PM');
  expect(demo.db.get('material-sites', 1).text('cb-channel')).toBe('19');
});

test('a portable plant moves: only its new location produces', async () => {
  const { user, demo, app, visit } = await startApp({ as: 'planner', at: SITES });
  const [old] = demo.db.where('material-sites', { name: 'Route 47 Yard' });
  const [other] = demo.db.where('material-sites', { name: 'Randall Road Lot' });
  await visit(`${SITES}/${old?.one('parent')?.id}/portable-sites`);

  // If the server refuses the move, the old location goes on producing.
  const accept = demo.faults.add({
    method: 'PATCH',
    path: `/v1/material-sites/${other?.id}`,
    status: 422,
    detail: 'No permit',
  });
  await user.click(await screen.findByRole('button', { name: 'Produce Here' }));
  await waitFor(() => expect(JSON.stringify(flashTexts(app))).toContain('No permit'));
  await waitFor(() => expect(old?.flag('is-productive')).toBe(true));
  accept();

  // If the user leaves the page between the two saves, the move goes on.
  const release = demo.faults.hold({ method: 'PATCH', path: `/v1/material-sites/${old?.id}` });
  await user.click(await screen.findByRole('button', { name: 'Produce Here' }));
  await visit(SITES);
  release();

  await waitFor(() => expect(other?.flag('is-productive')).toBe(true));
  expect(old?.flag('is-productive')).toBe(false);
});

test("a supplier's sites are narrowed by material with one request", async () => {
  const { user, demo, networkIdle } = await startApp({ as: 'planner', at: SITES });
  await screen.findByText('Elgin Asphalt Plant');
  await networkIdle();
  const countBefore = demo.requests.length;

  await pickOption(user, 'Material source', 'Takes in');
  await waitFor(() => expect(screen.queryByText('Kestrel Portable Plant')).toBeNull());
  await networkIdle();
  const added = demo.requests.slice(countBefore).filter(({ address }) => address.includes('/material-sites'));
  expect(added).toHaveLength(1);
});

test('whoever switches a site off or deletes it sees which coming plans still go there', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner', at: `${SITES}/1/info` });
  const { db } = demo;
  const ahead = db
    .all('job-production-plans')
    .find((plan) => plan.text('status') === 'approved' && plan.text('start-on') > db.calendar.today);
  ahead?.set({ 'job-name': 'Left Behind', status: 'rejected' });
  db.add('job-production-plan-material-sites', { 'job-production-plan': ahead, 'material-site': 1 });

  expect(screen.queryByText('Coming plans still go here')).toBeNull();
  await user.click(await screen.findByRole('switch', { name: /^Active/ }));
  await screen.findByText('Coming plans still go here');
  await screen.findByRole('link', { name: /Left Behind/ });

  await visit(`${SITES}/1/edit/destroy`);
  await screen.findByRole('button', { name: 'Delete Material Site' });
  await screen.findByRole('link', { name: /Left Behind/ });
});

test('a portable plant can be switched off before it has any location', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: `${SITES}/901/info`,
    prepare: ({ db }) =>
      db.add('material-sites', {
        id: 901,
        name: 'Mobile Plant',
        'material-supplier': 1,
        'operating-status': 'active',
        'is-portable': true,
      }),
  });

  await user.click(await screen.findByRole('switch', { name: /^Active/ }));
  await waitFor(() => expect(demo.db.get('material-sites', 901).text('operating-status')).toBe('inactive'));
});

test('a refused switch and a refused subscription do not show as done', async () => {
  const { user, demo, app, visit } = await startApp({ as: 'planner', at: `${SITES}/1/info` });
  const flag = await screen.findByRole('switch', { name: /^Issues tickets/ });

  demo.faults.add({ method: 'PATCH', path: '/v1/material-sites', status: 422, detail: 'No scale' });
  await user.click(flag);
  await waitFor(() => expect(JSON.stringify(flashTexts(app))).toContain('No scale'));
  expect(flag).toBeChecked();

  await visit(`${SITES}/1/subscribers`);
  demo.faults.add({
    method: 'POST',
    path: '/v1/material-site-subscriptions',
    status: 422,
    detail: 'No phone',
  });
  await user.click(await screen.findByRole('combobox', { name: 'Add a subscriber' }));
  const [first] = await within(await screen.findByRole('listbox')).findAllByRole('option');
  if (first) await user.click(first);

  await waitFor(() => expect(JSON.stringify(flashTexts(app))).toContain('No phone'));
  const subscribers = within(await screen.findByRole('list', { name: 'Subscribers' }));
  expect(subscribers.getAllByRole('listitem')).toHaveLength(2);
});

test('a site that was added since counts among those of a material, which another supplier is not asked for', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner', at: SITES });
  await pickOption(user, 'Material source', 'Takes in');
  await screen.findByText('Elgin Asphalt Plant');

  await visit(`${SITES}/1`);
  const [millings] = demo.db.where('material-types', { name: 'Millings' });
  demo.db.add('material-sites', {
    name: 'Gilberts Yard',
    'material-supplier': 1,
    'operating-status': 'active',
    'dump-material-types': [millings],
  });
  await visit(SITES);
  await screen.findByText('Gilberts Yard');

  await visit('/browse/branches/1/material-suppliers/2/material-sites');
  expect(await screen.findByRole('combobox', { name: 'Material source' })).toHaveTextContent(
    'Supplies or takes in',
  );
});

test('a portable plant produces at its new location as it did, although the page is left while that is being saved', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner', at: SITES });
  const [old] = demo.db.where('material-sites', { name: 'Route 47 Yard' });
  const [millings] = demo.db.where('material-types', { name: 'Millings' });
  old?.set({
    'dump-material-types': [millings],
    'supply-material-types': [millings],
    'is-ticket-maker': true,
    'material-transaction-integration': true,
    'plan-requires-site-specific-material-types': true,
    'default-operations-contact': 1,
    'phone-number': '6305550142',
    'cb-channel': '19',
  });
  const design = demo.db.add('material-mix-designs', {
    'material-type': millings,
    'material-site-ids': [Number(old?.id)],
  });
  await visit(`${SITES}/${old?.one('parent')?.id}/portable-sites`);

  await user.click(await screen.findByRole('button', { name: 'Move to a New Location' }));
  await user.type(await screen.findByRole('textbox', { name: /^Name/ }), 'Gilberts Yard');
  await user.type(screen.getByRole('combobox', { name: /^Address/ }), '12 Mill Rd, Gilberts, IL');
  const release = demo.faults.hold({ method: 'POST', path: '/v1/material-sites' });
  press('Move');
  await waitFor(() => expect(demo.requests.some(({ method }) => method === 'POST')).toBe(true));
  await visit(SITES);
  release();

  await waitFor(() =>
    expect(demo.db.where('material-sites', { name: 'Gilberts Yard' })[0]?.flag('is-productive')).toBe(true),
  );
  const [moved] = demo.db.where('material-sites', { name: 'Gilberts Yard' });
  expect(moved?.many('dump-material-types')).toEqual([millings]);
  expect(moved?.one('default-operations-contact')?.id).toBe('1');
  // Drivers need these to reach the plant.
  expect([moved?.text('phone-number'), moved?.text('cb-channel')]).toEqual(['6305550142', '19']);
  await waitFor(() => expect(design.get('material-site-ids')).toEqual([Number(old?.id), Number(moved?.id)]));
  for (const name of [
    'is-ticket-maker',
    'material-transaction-integration',
    'plan-requires-site-specific-material-types',
  ])
    expect(moved?.flag(name)).toBe(true);
});

test('the form of a location links to the plant that stands there', async () => {
  const { user, demo, router, visit } = await startApp({ as: 'planner', at: SITES });
  const [yard] = demo.db.where('material-sites', { name: 'Route 47 Yard' });
  const plant = yard?.one('parent');
  await visit(`${SITES}/${yard?.id}/edit`);

  await user.click(await screen.findByRole('link', { name: plant?.text('name') ?? '' }));
  await waitFor(() => expect(router.current?.address).toBe(`${SITES}/${plant?.id}`));
});

test('a generic material finds the sites that sell a mix of that kind', async () => {
  const { user } = await startApp({ as: 'planner', at: '/browse/branches/1/material-sites' });
  await screen.findByText('Batavia Quarry');

  await pickOption(user, 'Material type', 'Asphalt Mixture');

  await waitFor(() => expect(screen.queryByText('Batavia Quarry')).toBeNull());
  screen.getByText('Elgin Asphalt Plant');
});
