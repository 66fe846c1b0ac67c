import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('the list starts at active customers, and its search at all of them', async () => {
  const { user, visit } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers?company-name=ZINNIA',
    prepare({ db }) {
      db.add('customers', { 'company-name': 'Zinnia Paving', broker: 1, 'is-active': true });
      db.add('customers', { 'company-name': 'Zinnia Retired', broker: 1, 'is-active': false });
      db.add('customers', { 'company-name': 'Zinnia Elsewhere', broker: 2, 'is-active': true });
    },
  });
  const listed = () => screen.getByRole('list', { name: 'Customers' }).textContent;
  await waitFor(() => expect(listed()).toBe('Zinnia Paving'));

  await visit('/browse/branches/1/customers/search');
  expect(screen.queryByRole('textbox', { name: 'Accounting number' })).toBeNull();
  await user.type(await screen.findByRole('textbox', { name: 'Company name' }), 'zinnia{Enter}');

  await waitFor(() => expect(listed()).toBe('Zinnia PavingZinnia RetiredInactive'));
});

test('a new customer gets its number, its crews and a copy of the default rates, each once', async () => {
  const { user, demo, router } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/new',
    prepare({ db }) {
      const [template] = db.where('rate-agreements', { buyer: 'Customer|2' });
      db.get('brokers', 1).set({ 'default-customer-rate-agreement-template': template });
      db.add('broker-customers', {
        organization: 'Broker|1',
        partner: db.add('customers', { 'company-name': 'First Holder', broker: 1 }),
        'external-accounting-broker-customer-id': 'Z-1',
      });
    },
  });
  const created = () => demo.db.where('customers', { 'company-name': 'Zinnia' });
  const press = (name: string) => user.click(screen.getByRole('button', { name }));

  await user.type(await screen.findByRole('textbox', { name: 'Company name' }), 'Zinnia');
  await user.type(screen.getByRole('combobox', { name: 'Address' }), '1200 Quarry Road');
  await user.type(screen.getByRole('textbox', { name: 'Accounting number' }), 'Z-1');
  await user.click(screen.getByRole('checkbox', { name: 'Manage crew requirements' }));
  await press('Create');
  await waitFor(() => expect(screen.getAllByText(/already assigned to First Holder/)).toHaveLength(2));
  expect(created()).toEqual([]);

  demo.faults.add({
    method: 'POST',
    path: '/v1/rate-agreement-copiers',
    status: 422,
    detail: 'Busy',
    times: 1,
  });
  await user.click(screen.getByRole('checkbox', { name: 'Use this number anyway' }));
  demo.faults.add({ method: 'POST', path: '/v1/customer-applications', drop: 'response', times: 1 });
  await press('Create');
  await screen.findByText(/could not be reached/);
  await press('Create');
  await screen.findByText('Zinnia has been created');
  await press('Update');
  await waitFor(() => expect(router.current?.params.customer_id).toBeDefined());

  expect(
    created().map((customer) => [
      customer.flag('can-manage-crew-requirements'),
      demo.db.where('broker-customers', { partner: customer }).length,
      demo.db.where('rate-agreements', { buyer: customer }).length,
    ]),
  ).toEqual([[true, 1, 1]]);
  expect(demo.db.where('customer-applications', { 'company-name': 'Zinnia' })).toHaveLength(1);
});

test('whoever adds a customer sees that the default rates are no longer active', async () => {
  await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/new',
    prepare({ db }) {
      const template = db.add('rate-agreements', {
        name: 'Rates 2025',
        status: 'inactive',
        buyer: 'Customer|2',
      });
      db.get('brokers', 1).set({ 'default-customer-rate-agreement-template': template });
    },
  });

  await screen.findByText('Rates 2025 · No longer active');
});

test('a customer that is to get the rates of another is saved once their agreement is chosen', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/new',
    prepare({ db }) {
      db.get('brokers', 1).set({ 'default-customer-rate-agreement-template': null });
      // An agreement needs no name.
      db.add('rate-agreements', {
        id: 901,
        status: 'active',
        buyer: 'Customer|2',
        seller: 'Broker|1',
      });
    },
  });
  const copies = () => demo.db.all('rate-agreement-copiers').length;
  const copiesBefore = copies();

  await user.type(await screen.findByRole('textbox', { name: 'Company name' }), 'Zinnia');
  await user.type(screen.getByRole('combobox', { name: 'Address' }), '1200 Quarry Road');
  await pickOption(user, 'Copy rates from', demo.db.get('customers', 2).text('company-name'));
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await screen.findAllByText(/Choose one of its agreements/);
  expect(demo.db.where('customers', { 'company-name': 'Zinnia' })).toEqual([]);

  await pickOption(user, 'Rate agreement', 'Rate Agreement #901');
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await waitFor(() => expect(copies()).toBe(copiesBefore + 1));
  await screen.findByText('The rate agreement is being copied.');
});

test('a new customer gets its number and its time zone, although the form is left while its application is sent', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner', at: '/browse/branches/1/customers/new' });
  await user.type(await screen.findByRole('textbox', { name: 'Company name' }), 'Zinnia');
  await user.type(screen.getByRole('combobox', { name: 'Address' }), '10 Main Street, Yonkers, NY');
  await user.type(screen.getByRole('textbox', { name: 'Accounting number' }), 'Z-9');

  const release = demo.faults.hold({ method: 'POST', path: '/v1/customer-applications' });
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await waitFor(() => expect(demo.requests.at(-1)?.address).toContain('customer-applications'));
  await visit('/browse/branches/1/customers');
  release();

  await waitFor(() => {
    const [customer] = demo.db.where('customers', { 'company-name': 'Zinnia' });
    const entry = customer?.one('broker-customer-vendor');
    expect(entry?.text('external-accounting-broker-customer-id')).toBe('Z-9');
    expect(customer?.text('default-time-zone-id')).toBe('America/New_York');
  });
});
