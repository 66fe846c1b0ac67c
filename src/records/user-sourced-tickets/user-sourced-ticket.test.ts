import { DEMO_USERS } from '@demo/demo-users';
import { addLiveTicket } from '@demo/domains/tickets/add-live-ticket';
import { startServices } from '@testing/start-services';
import { expect, it } from 'vitest';
import { QUERY_OPTIONS } from './query-options';

it('loads in one request all that the lists show of a ticket', async () => {
  const { store, demo } = await startServices();
  const row = addLiveTicket(demo.db, 'rejected', { source: 'User|5' });
  const ticket = await store.find(
    'user-sourced-material-transaction.material-transaction',
    row.id,
    QUERY_OPTIONS,
  );
  const jobShift = ticket.trip?.tenderJobScheduleShift?.jobScheduleShift;

  expect(ticket.tons).toBe(20);
  expect(ticket.isUnsubmitted).toBe(true);
  expect(ticket.isInspected).toBe(false);
  expect(ticket.source?.modelName).toBe('user-sourced-material-transaction.user');
  expect(ticket.trip?.jobSite?.name).toBe(row.one('trip.destination')?.text('name'));
  expect(ticket.trip?.materialSite?.materialSupplier?.companyName).toBe(
    row.one('material-supplier')?.text('name'),
  );
  expect([jobShift?.acceptedShiftDriverName, jobShift?.job?.jobProductionPlan?.jobName]).toEqual([
    DEMO_USERS.driver.name,
    row.one('job-production-plan')?.text('job-name'),
  ]);
});
