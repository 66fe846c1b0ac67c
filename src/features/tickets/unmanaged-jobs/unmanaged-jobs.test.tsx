import { spawn } from '@core/tasks/spawn';
import { QueryAll } from '@data/loading/query-all';
import { addLiveTicket } from '@demo/domains/tickets/add-live-ticket';
import { LocalSettings } from '@platform/storage/local-settings';
import { CustomerOptions } from '@records/option-lists/customer-options';
import { screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startServices } from '@testing/start-services';
import { expect, it } from 'vitest';
import { PendingUnmanagedPlan } from './pending-unmanaged-plan';
import { UnmanagedJobsCreator } from './unmanaged-jobs-creator';

it('makes one plan for each job number, whatever its tickets say and however often it is clicked', async () => {
  const { user, demo, visit } = await startApp({ as: 'admin' });
  const { db } = demo;
  const sold = [
    ['4711', '1,010.1'],
    ['4711', '4.2'],
    ['4711', 'n/a'],
    ['B-2', '7'],
  ].map(([jobNumber, units]) => {
    const ticket = addLiveTicket(db, 'unmatched', {
      'sales-customer': 1,
      'transaction-at': db.calendar.at(0, jobNumber === '4711' && units === '4.2' ? '05:15' : '06:00'),
    });
    ticket.one('source')?.set({ 'ticket-job-number': jobNumber, 'raw-data': { units_sold: units } });
    return ticket;
  });
  addLiveTicket(db, 'unmatched', { 'transaction-at': db.calendar.at(0, '06:00'), 'is-voided': true })
    .one('source')
    ?.set({ 'ticket-job-number': '4711', 'raw-data': { units_sold: '100' } });
  const supplier = sold[0]?.one('material-supplier')?.id;
  const plansNamed = (rawJobNumber: string) =>
    db.where('job-production-plans', { 'raw-job-number': rawJobNumber });

  await visit(`/browse/branches/1/material-suppliers/${supplier}/unmanaged-jobs-creator`);
  for (const ticket of sold)
    await user.click(
      await screen.findByRole('checkbox', { name: `Select ticket ${ticket.text('ticket-number')}` }),
    );
  expect(screen.getByRole('table', { name: 'Unmatched tickets' })).toHaveTextContent('1,010.10');
  await user.dblClick(screen.getByRole('button', { name: 'Set Up Plans' }));
  await screen.findByText('Jobs Set Up. Ready to Save.');
  demo.faults.add({
    method: 'POST',
    path: '/v1/job-production-plan-material-types',
    status: 422,
    detail: 'Not now',
    times: 1,
  });

  await user.click(screen.getByRole('button', { name: 'Save All' }));
  await screen.findByText('Not now');

  // The user starts again. The page finds the plan that the first run left without materials and tickets.
  await user.click(screen.getByRole('button', { name: 'Cancel' }));
  await user.click(await screen.findByRole('checkbox', { name: /^Select all/ }));
  await user.click(screen.getByRole('button', { name: 'Set Up Plans' }));
  await screen.findByText('Has a plan');
  await user.dblClick(screen.getByRole('button', { name: 'Save All' }));
  await screen.findByText('Plans Saved');

  expect([plansNamed('4711').length, plansNamed('B-2').length]).toEqual([1, 1]);
  expect(plansNamed('4711')[0]?.flag('requires-trucking')).toBe(true);
  expect(plansNamed('4711')[0]?.text('start-time')).toMatch(/^05:15/);
  expect(
    plansNamed('4711')[0]
      ?.many('job-production-plan-material-types')
      .map((material) => material.number('quantity')),
  ).toEqual([1014.3]);
  await waitFor(() => expect(sold.map((ticket) => ticket.text('status'))).not.toContain('unmatched'));
});

it('makes plans with real names also while private information is hidden', async () => {
  const { user, demo, visit } = await startApp({
    as: 'admin',
    provide: (app) => app.use(LocalSettings).setSetting(null, 'isHidingPrivateInformation', true),
  });
  const { db } = demo;
  const sold = ['4711', 'B-2'].map((jobNumber) => {
    const ticket = addLiveTicket(db, 'unmatched', { 'transaction-at': db.calendar.at(0, '06:00') });
    ticket.one('source')?.set({ 'ticket-job-number': jobNumber, 'raw-data': { units_sold: '10' } });
    return ticket;
  });

  await visit(
    `/browse/branches/1/material-suppliers/${sold[0]?.one('material-supplier')?.id}/unmanaged-jobs-creator`,
  );
  for (const ticket of sold)
    await user.click(
      await screen.findByRole('checkbox', { name: `Select ticket ${ticket.text('ticket-number')}` }),
    );
  await user.click(screen.getByRole('button', { name: 'Set Up Plans' }));
  await screen.findByText('Jobs Set Up. Ready to Save.');

  // Neither job has a known buyer or place. So both get the default customer and the plant's address.
  const defaults = db.where('customers', { 'company-name': 'Default Unmanaged Job Customer' });
  expect(defaults.map((each) => each.text('qualified-name'))).toEqual(['DEFAULT_UNMANAGED_JOB_CUSTOMER_1']);
  const sites = db.all('job-sites').filter((site) => ['4711', 'B-2'].includes(site.text('name')));
  expect(sites.map((site) => site.text('address'))).toEqual(
    sold.map((ticket) => ticket.one('material-site')?.text('address')),
  );
});

it('takes the default customer that a colleague has just created and renamed', async () => {
  const { app, demo, store } = await startServices({ as: 'admin' });
  await app.use(CustomerOptions).forBranch('1').load();
  const theirs = demo.db.add('customers', {
    broker: 1,
    'company-name': 'Cash Sales',
    'qualified-name': 'DEFAULT_UNMANAGED_JOB_CUSTOMER_1',
  });
  demo.db.add('job-sites', { customer: theirs, 'external-job-number': '4711' });

  const pending = new PendingUnmanagedPlan(store, '1', { rawJobNumber: '4711', tickets: [], materials: [] });
  await spawn(store, () => pending.initializePlanRequirements());

  expect(pending.customer?.id).toBe(theirs.id);
});

it('makes no plan for a buyer whom the tickets no longer name', async () => {
  const { app, demo } = await startServices({ as: 'admin' });
  const { db } = demo;
  const row = addLiveTicket(db, 'unmatched', { 'transaction-at': db.calendar.at(0, '06:00') });
  row.one('source')?.set({ 'ticket-job-number': '4711', 'raw-data': { units_sold: '10' } });
  const [first, second] = ['Elm Paving', 'Oak Paving'].map((name) =>
    db.add('customers', { broker: 1, 'company-name': name }),
  );
  const tickets = await app.use(QueryAll).byIds('material-transaction', [row.id], {
    include: 'source,material-site',
  });
  const creator = app.use(UnmanagedJobsCreator);

  row.set({ 'sales-customer': first });
  creator.createUnmanagedJobs(tickets, '1');
  await waitFor(() => expect(creator.plans.map(({ customer }) => customer?.id)).toEqual([first?.id]));

  await waitFor(() => expect(creator.workTask.isIdle).toBe(true));
  row.set({ 'sales-customer': second });
  creator.savePlans();
  await waitFor(() => expect(creator.workTask.serverErrors[0]?.detail).toMatch(/Set up its plan again/));
  expect(db.where('job-production-plans', { 'raw-job-number': '4711' })).toEqual([]);
});
