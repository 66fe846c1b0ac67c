import { submitRequest } from '@demo/domains/incidents/incident-requests';
import { IdleDetector } from '@platform/idle/idle-detector';
import { screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a link with only the id leads to the request, which a refused rejection leaves pending', async () => {
  const { user, demo, router } = await startApp({ at: '/browse/incident-requests/1' });
  await user.click(await screen.findByRole('button', { name: 'Reject' }));
  expect(router.current?.name).toBe('browse.branches.show.incident-requests.show');

  demo.faults.add({
    method: 'POST',
    path: '/v1/incident-request-rejections',
    status: 422,
    detail: 'Too late',
  });
  await user.click(await screen.findByRole('button', { name: 'Reject Request' }));
  await screen.findByText(/Too late/);
  expect(screen.queryByText('Rejection complete.')).toBeNull();
});

test("a customer's user who also works for another branch is led to the customer's page of a request", async () => {
  const { router } = await startApp({
    as: 'customer',
    at: '/browse/incident-requests/1',
    prepare({ db, faults }) {
      faults.add({ path: '/v1/trucker-memberships', status: 500 });
      db.get('incident-requests', 1).set({ broker: 1, customer: 1 });
      db.add('broker-memberships', { organization: 'Broker|2', user: 3, kind: 'operations' });
    },
  });

  await waitFor(() =>
    expect(router.current?.path).toBe('/browse/branches/1/customers/1/incident-requests/1'),
  );
});

test('a request that somebody else has decided meanwhile is no longer pending', async () => {
  const { demo, visit } = await startApp({ at: '/browse/branches/1/incident-requests' });
  await screen.findByRole('button', { name: 'Approve' });

  await visit('/browse/branches/1/customers');
  demo.db.get('incident-requests', 1).set({ status: 'rejected' });
  await visit('/browse/branches/1/incident-requests');
  await screen.findByText('No pending requests');
});

test('the open list shows what drivers have asked for and corrected meanwhile', async () => {
  const { app, demo } = await startApp({ at: '/browse/branches/1/incident-requests' });
  await screen.findByText(/25min/);

  const request = demo.db.get('incident-requests', 1);
  request.set({ 'end-at': demo.db.calendar.now });
  submitRequest(
    demo.db.add('incident-requests', {
      'tender-job-schedule-shift': request.one('tender-job-schedule-shift'),
      'start-at': demo.db.calendar.now,
      description: 'Flat tire',
    }),
  );
  app.use(IdleDetector).returnCount += 1;
  await screen.findByText(/2h, 30min/);
  screen.getByText('Flat tire');
});

test('a decision that comes too late shows what a colleague has decided', async () => {
  const { user, demo } = await startApp({ at: '/browse/branches/1/incident-requests/1' });
  await user.click(await screen.findByRole('button', { name: 'Approve' }));
  demo.db.get('incident-requests', 1).set({ status: 'rejected' });

  await user.click(await screen.findByRole('button', { name: 'Approve Request' }));
  await screen.findByText(/cannot change from rejected/);
  await user.click(screen.getByRole('button', { name: 'Cancel' }));
  await screen.findByText('Rejected');
  expect(screen.queryByRole('button', { name: 'Approve' })).toBeNull();
});

test('an approved request leaves the pending list for the approved one, also when the list was left at once', async () => {
  const { user, demo, visit } = await startApp({ at: '/browse/branches/1/incident-requests' });
  const release = demo.faults.hold({ path: '/v1/incident-request-approvals' });
  await user.click(await screen.findByRole('button', { name: 'Approve' }));
  await visit('/browse/branches/1/customers');
  release();
  await screen.findByText('Approval complete.');

  await visit('/browse/branches/1/incident-requests');
  await screen.findByText('No pending requests');
  expect(demo.db.get('incident-requests', 1).one('incident')).toBeDefined();

  await visit('/browse/branches/1/incident-requests?selectedView=approved');
  await screen.findByRole('link', { name: /stalled loader/ });
});
