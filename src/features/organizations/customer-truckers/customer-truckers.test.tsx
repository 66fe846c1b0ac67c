import { screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const TRUCKERS = '/browse/branches/1/customers/3/truckers';

test('a refused removal shows its error and can be tried again', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: TRUCKERS });
  demo.faults.add({
    method: 'DELETE',
    path: '/v1/customer-truckers',
    status: 422,
    detail: 'Still at work',
    times: 1,
  });

  async function remove() {
    await user.click(await screen.findByRole('button', { name: 'Delete Customer Trucker' }));
    await user.click(screen.getByRole('button', { name: 'Remove Trucker' }));
  }

  await remove();
  await screen.findByText(/Still at work/);

  await remove();
  await screen.findByText('No truckers yet');
});

test('a customer sees its truckers, but only the branch adds one', async () => {
  await startApp({ as: 'customer', at: '/browse/branches/1/customers/1/truckers' });
  await screen.findByRole('list', { name: 'Truckers' });
  expect(screen.queryByRole('button', { name: 'Add Trucker' })).toBeNull();
});

test('a first vendor id is saved after an abandoned visit, and a conflict links to the other trucker', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: `${TRUCKERS}/901/edit`,
    prepare({ db }) {
      db.add('customer-truckers', { id: 901, customer: 3, trucker: 1 });
      db.add('customer-truckers', { id: 902, customer: 3, trucker: 2 });
    },
  });
  demo.faults.add({ method: 'POST', path: '/v1/customer-vendors', status: 422, detail: 'Taken#2', times: 1 });

  await user.click(await screen.findByRole('button', { name: 'Cancel' }));
  await user.click(
    await screen.findByRole('link', { name: demo.db.get('truckers', 1).text('company-name') }),
  );

  const vendorId = await screen.findByRole('textbox', { name: 'Vendor ID' });
  const release = demo.faults.hold({ method: 'POST', path: '/v1/customer-vendors' });
  await user.type(vendorId, 'Z-1{Enter}');
  // The user has left for another page. The refusal leads back to the form.
  await user.click(screen.getAllByRole('link', { name: 'Truckers' })[0] ?? document.body);
  release();
  await screen.findByText('Taken');
  const holder = screen.getByRole('link', { name: 'Open that trucker’s vendor ID' });
  expect(holder.getAttribute('href')).toContain(`${TRUCKERS}/902/edit`);
  expect(vendorId).toHaveProperty('value', 'Z-1');

  await user.type(vendorId, '0{Enter}');
  await waitFor(() => screen.getByText('Z-10'));
  expect(screen.getByText('Customer trucker updated')).toBeDefined();
});
