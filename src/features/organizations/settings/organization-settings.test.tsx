import { screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a refused value stays in its editor, and neither looks stored nor goes out with the next save', async () => {
  const { user, demo } = await startApp({
    at: '/browse/branches/1/settings?q=audit',
    prepare: ({ db }) =>
      db.get('broker-settings', 1).set({
        'is-auditing-time-card-approvals': false,
        'audit-time-card-approvals-start-on': null,
      }),
  });
  const stored = demo.db.get('broker-settings', 1);

  await user.click(await screen.findByRole('button', { name: 'Edit Audit time card approvals' }));
  await user.click(screen.getByRole('radio', { name: 'Yes' }));
  expect(screen.getByRole('button', { name: 'Save Changes' })).toHaveProperty('disabled', true);
  await user.type(screen.getByRole('textbox', { name: 'Start On' }), '{Enter}');
  expect((await screen.findByRole('alert')).textContent).toContain('Choose the day');

  demo.faults.add({
    method: 'PATCH',
    path: '/v1/broker-settings',
    status: 422,
    detail: 'Too early',
    times: 1,
  });
  await user.type(screen.getByRole('textbox', { name: 'Start On' }), '2024-01-31{Enter}');
  await screen.findByText(/Too early/);
  expect(screen.getByRole('textbox', { name: 'Start On' })).toHaveProperty('value', '2024-01-31');
  await user.clear(screen.getByRole('textbox', { name: 'Start On' }));
  await user.tab();
  await screen.findByText(/Choose the day/);

  await user.click(screen.getByRole('button', { name: 'Cancel' }));
  expect(screen.queryByText(/Yes, from/)).toBeNull();

  await user.click(screen.getByRole('button', { name: /Edit Automate the audit/ }));
  await user.click(screen.getByRole('radio', { name: 'Yes' }));
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await waitFor(() => expect(stored.flag('is-auditing-time-card-approvals-automated')).toBe(true));
  expect(stored.flag('is-auditing-time-card-approvals')).toBe(false);
});

test('saving an editor that was left alone keeps what a colleague has set meanwhile', async () => {
  const { user, demo } = await startApp({ at: '/browse/branches/1/settings?q=automate' });
  const stored = demo.db.get('broker-settings', 1);
  const isOn = !stored.flag('is-auditing-time-card-approvals-automated');

  await user.click(await screen.findByRole('button', { name: /Edit Automate the audit/ }));
  await user.tab();
  expect(screen.getByRole('radio', { name: 'Yes' })).toHaveFocus();

  stored.set({ 'is-auditing-time-card-approvals-automated': isOn });
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await waitFor(() => expect(screen.queryByRole('button', { name: 'Save' })).toBeNull());
  expect(stored.flag('is-auditing-time-card-approvals-automated')).toBe(isOn);
});

test('a saved setting is in force, although the page is left while it is being saved', async () => {
  const { user, demo, store, visit } = await startApp({
    at: '/browse/branches/1/customers/1/settings?q=timing',
    prepare: ({ db }) =>
      db.get('customer-settings', 1).set({ 'is-managing-material-site-start-timing': false }),
  });
  await user.click(await screen.findByRole('button', { name: /^Edit Manage start timing/ }));
  await user.click(screen.getByRole('radio', { name: 'Yes' }));

  // Holds this request, because its response would also update the customer.
  demo.faults.hold({ path: '/v1/tender-job-schedule-shifts' });
  const release = demo.faults.hold({ method: 'PATCH', path: '/v1/customer-settings' });
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(demo.requests.at(-1)?.method).toBe('PATCH'));
  await visit('/browse/branches/1/customers/1/job-sites');
  release();

  await waitFor(() => expect(store.peek('customer', '1')?.isManagingMaterialSiteStartTiming).toBe(true));
});

test('Save sends the hours that were typed a moment before', async () => {
  const { user, demo } = await startApp({ at: '/browse/branches/1/truckers/1/settings?q=without' });

  await user.click(await screen.findByRole('button', { name: 'Edit Notify of shifts without a driver' }));
  await user.click(screen.getByRole('radio', { name: 'Yes' }));
  await user.clear(screen.getByRole('textbox', { name: 'Lead time' }));
  await user.type(screen.getByRole('textbox', { name: 'Lead time' }), '1.5{Enter}');

  await screen.findByText('Yes, 1 hour 30 minutes ahead');
  expect(demo.db.get('truckers', 1).number('unassigned-shift-notification-offset-seconds')).toBe(5400);
});

test('a trucker that reminds its drivers at "4" does not wake them', async () => {
  const { user, demo } = await startApp({ at: '/browse/branches/1/truckers/1/settings?q=day shift' });

  await user.click(await screen.findByRole('button', { name: 'Edit Day shift assignment reminder' }));
  await user.type(screen.getByRole('textbox', { name: /^Day shift/ }), '4{Enter}');

  await screen.findByText('4:00 PM');
  expect(
    demo.db.where('trucker-settings', { trucker: 1 })[0]?.get('day-shift-assignment-reminder-time'),
  ).toBe('16:00');
});

test('Save stores the hours that the editor proposes', async () => {
  const { user } = await startApp({
    at: '/browse/branches/1/truckers/1/settings?q=without',
    prepare: ({ db }) =>
      db
        .get('truckers', 1)
        .set({ 'notify-when-shift-unassigned': true, 'unassigned-shift-notification-offset-seconds': null }),
  });

  await user.click(await screen.findByRole('button', { name: 'Edit Notify of shifts without a driver' }));
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await screen.findByText('Yes, 2 hours ahead');
});

test('a list of words is saved in lower case without repeats, with the words that were still being typed', async () => {
  const { user, demo } = await startApp({ at: '/browse/branches/1/settings?q=must%20have' });

  await user.click(await screen.findByRole('button', { name: /Edit Reference data/ }));
  for (const word of ['Phase', 'PHASE']) {
    await user.type(screen.getByRole('textbox', { name: 'New entry' }), word);
    await user.click(screen.getByRole('button', { name: 'Add' }));
  }
  await user.type(screen.getByRole('textbox', { name: 'New entry' }), 'Lot, PO number{Enter}');

  await screen.findByText('phase, lot, po number');
  expect(demo.db.get('broker-settings', 1).get('plan-required-reference-data-fields')).toEqual([
    'phase',
    'lot',
    'po number',
  ]);
});

test('a driver sees the settings of their trucker and can change none', async () => {
  await startApp({ as: 'driver', at: '/browse/branches/1/truckers/1/settings' });

  await screen.findByText('Company name');
  expect(within(screen.getByRole('main')).queryByRole('button', { name: /^Edit/ })).toBeNull();
});

test("the server keeps a branch's settings from non-members, and its business units from outsiders", async () => {
  const { visit } = await startApp({
    as: 'driver',
    at: '/browse/branches/1/settings',
    prepare: ({ db }) => db.add('business-units', { 'company-name': 'Bridges', broker: 2 }),
  });

  await screen.findByText(/could not be found|Not found/);
  expect(screen.queryByText('Company name')).toBeNull();

  await visit('/browse/branches/2/business-units');
  await screen.findByText('No business units yet');
});

test('required certification types that cannot be loaded cost only their row, and cannot be overwritten', async () => {
  const { user, demo, visit } = await startApp();
  demo.faults.add({
    path: '/v1/customers/1/required-certification-types',
    status: 404,
    detail: 'No such list',
  });
  await visit('/browse/branches/1/customers/1/settings');

  await screen.findAllByText(/No such list/);
  expect(screen.getByRole('button', { name: 'Edit Default contractor' })).toBeVisible();

  await user.click(screen.getByRole('button', { name: 'Edit Required certification types' }));
  await screen.findByRole('button', { name: 'Cancel' });
  expect(screen.queryByRole('button', { name: /^Save/ })).toBeNull();
});

test('the rate agreement template cannot be overwritten before it has loaded', async () => {
  const { user, demo, visit } = await startApp({
    prepare: ({ db }) =>
      db.get('brokers', 1).set({ 'default-customer-rate-agreement-template': db.all('rate-agreements')[0] }),
  });
  const release = demo.faults.hold({ path: 'rate-agreement' });
  await visit('/browse/branches/1/settings?q=template');

  await user.click(await screen.findByRole('button', { name: /^Edit Default customer rate/ }));
  await screen.findByRole('button', { name: 'Cancel' });
  expect(screen.queryByRole('button', { name: 'Save' })).toBeNull();

  release();
  await screen.findByRole('button', { name: 'Save' });
});

test('the settings that drivers and dispatchers read can be changed', async () => {
  const { user, demo, visit } = await startApp({ at: '/browse/branches/1/settings?q=drivers%20create' });
  const edit = async (label: string) =>
    user.click(await screen.findByRole('button', { name: `Edit ${label}` }));
  const save = async () => {
    await user.click(screen.getByRole('button', { name: 'Save' }));
    await waitFor(() => expect(screen.queryByRole('button', { name: 'Save' })).toBeNull());
  };

  await edit('Let drivers create incidents');
  await user.click(screen.getByRole('radio', { name: 'Yes' }));
  await save();
  expect(demo.db.get('brokers', 1).get('allow-drivers-create-incidents')).toBe(true);

  await visit('/browse/branches/1/customers/2/settings?q=');
  await screen.findByText('Same as the branch');
  await edit('Dispatch phone number');
  await user.type(screen.getByRole('textbox', { name: 'Dispatch phone number' }), '331 555 0199');
  await save();
  await edit('Recipients of lineup summaries');
  await user.type(screen.getByRole('textbox', { name: 'New entry' }), 'Yard');
  expect(screen.getByRole('button', { name: 'Save' })).toBeDisabled();
  await user.type(screen.getByRole('textbox', { name: 'New entry' }), '@example.com');
  await save();
  expect(demo.db.get('customers', 2).get('send-lineup-summaries-to')).toEqual(['yard@example.com']);

  await visit('/browse/branches/1/truckers/2/settings?q=time%20sheets');
  await edit('Expect time sheets from drivers');
  await user.click(screen.getByRole('radio', { name: 'Yes' }));
  await save();
  expect(demo.db.get('truckers', 2).get('is-expecting-trucker-shift-set-time-sheets')).toBe(true);
});

test("the settings show a colleague's changes to a user who has stayed on the customer's pages", async () => {
  const { demo, visit } = await startApp({ at: '/browse/branches/1/customers/1/settings?q=billing' });
  await screen.findByText('Not set.');

  await visit('/browse/branches/1/customers/1/job-sites');
  const clerk = demo.db.add('users', { name: 'Nora Quillfeather' });
  demo.db.get('customers', 1).set({ 'billing-requirement': 'on_site', 'default-financial-contact': clerk });
  await visit('/browse/branches/1/customers/1/settings?q=billing');
  await screen.findByText('On Site');
  await visit('/browse/branches/1/customers/1/settings?q=financial');
  await screen.findByText('Nora Quillfeather');
});

test('whoever makes a trucker inactive reads which shifts it still has', async () => {
  const { user, app } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/truckers/1/settings?q=active',
  });
  await user.click(await screen.findByRole('button', { name: 'Edit Active' }));
  await user.click(screen.getByRole('radio', { name: 'No' }));
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await waitFor(() =>
    expect(flashTexts(app)).toEqual([
      expect.stringMatching(/^Maldonado Trucking still has \d+ shifts ahead, next on Wed, Jun 10/),
    ]),
  );
});
