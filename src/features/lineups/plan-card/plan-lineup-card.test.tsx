import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, onTestFinished, test, vi } from 'vitest';

test('a plan is added to a lineup from its own form, which then tells what is ready and grades the truckers', async () => {
  const { user, demo, visit } = await startApp();
  const [plan] = demo.db.where('job-production-plans', { 'job-name': 'Dock Apron Repairs' });
  await visit(`/browse/branches/1/customers/2/job-production-plans/${plan?.id}/edit`);

  demo.faults.add({
    method: 'POST',
    path: '/v1/lineup-job-production-plans',
    status: 422,
    detail: 'It is closed',
    times: 1,
  });
  await user.click(await screen.findByRole('button', { name: 'Add Plan' }));
  await screen.findByText(/It is closed/);

  await user.click(screen.getByRole('button', { name: 'Add Plan' }));
  await screen.findByText(/2 shifts ready to dispatch, 2 of them on other jobs/);
  expect(screen.queryByRole('button', { name: 'Dispatch Lineup' })).toBeNull();

  const waiting = plan?.many('lineup-job-production-plan.lineup.lineup-job-schedule-shifts') ?? [];
  for (const shift of waiting) shift.one('lineup-dispatch-shift')?.remove();
  const [held] = waiting.filter((shift) => shift.flag('is-ready-to-dispatch'));
  held?.one('job-schedule-shift.job.job-production-plan')?.set({ 'is-on-hold': true });
  await visit('/browse');
  await visit(`/browse/branches/1/customers/2/job-production-plans/${plan?.id}/edit`);
  await screen.findByText(/^On hold, but ready to go out: /);
  await user.type(await screen.findByRole('textbox', { name: 'Dispatch comment' }), 'Gate 4');
  expect(screen.getByRole('checkbox', { name: 'Offer trucker tenders' })).toHaveAccessibleDescription(
    /no trucker is asked/,
  );
  demo.faults.add({ method: 'POST', path: '/v1/lineup-dispatches', status: 422, detail: 'Late', times: 1 });
  await user.click(screen.getByRole('button', { name: 'Dispatch Lineup' }));
  await screen.findByText(/Late/);
  expect(screen.getByDisplayValue('Gate 4')).toBeTruthy();
  await user.click(screen.getByRole('button', { name: 'Dispatch Lineup' }));
  await waitFor(() => expect(screen.queryByDisplayValue('Gate 4')).toBeNull());

  await user.click(screen.getByRole('button', { name: /Grades and recent work/ }));
  const name = demo.db.get('truckers', 2).text('company-name');
  expect(await within(await screen.findByRole('table', { name: 'Truckers' })).findByText(name)).toBeTruthy();
});

test('a new lineup gets the plan that it was made for, although the user leaves meanwhile', async () => {
  const { user, demo, visit } = await startApp();
  const [plan] = demo.db.where('job-production-plans', { 'job-name': 'Dock Apron Repairs' });
  await visit(`/browse/branches/1/customers/2/job-production-plans/${plan?.id}/edit`);

  const release = demo.faults.hold({ method: 'POST', path: '/v1/lineups' });
  await user.type(await screen.findByRole('textbox', { name: /Name of a new lineup/ }), 'Docks{Enter}');
  const isAsked = () =>
    demo.requests.some(({ method, address }) => method === 'POST' && address.startsWith('/v1/lineups'));
  await waitFor(() => expect(isAsked()).toBe(true));
  await visit('/browse');
  release();
  await waitFor(() => expect(plan?.one('lineup-job-production-plan.lineup')?.text('name')).toBe('Docks'));
});

test('a plan is added to a lineup with its trucks from the former one, although the user leaves at once', async () => {
  const { user, demo, visit } = await startApp();
  const [plan] = demo.db.where('job-production-plans', { 'job-name': 'Dock Apron Repairs' });
  const former = demo.db.add('lineups', { customer: 2, name: 'Former' });
  const shift = demo.db.add('job-schedule-shifts', { job: plan?.one('zombie-job') });
  const truck = demo.db.add('lineup-job-schedule-shifts', { lineup: former, 'job-schedule-shift': shift });
  await visit(`/browse/branches/1/customers/2/job-production-plans/${plan?.id}/edit?s=planning`);

  const release = demo.faults.hold({ method: 'POST', path: '/v1/lineup-job-production-plans' });
  await user.click(await screen.findByRole('button', { name: 'Add Plan' }));
  const isAsked = () =>
    demo.requests.some(
      ({ method, address }) => method === 'POST' && address.startsWith('/v1/lineup-job-production-plans'),
    );
  await waitFor(() => expect(isAsked()).toBe(true));
  await visit('/browse');
  release();
  await waitFor(() => expect(plan?.one('lineup-job-production-plan')).toBeTruthy());
  await waitFor(() => expect(truck.one('lineup')).toBe(plan?.one('lineup-job-production-plan.lineup')));
});

test('a shift that a dispatcher has marked as ready meanwhile is counted within a minute', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { demo, visit } = await startApp();
  const [shift] = demo.db.where('lineup-job-schedule-shifts', { 'is-ready-to-dispatch': true });
  const plan = shift?.one('job-schedule-shift.job.job-production-plan');
  for (const each of shift?.many('lineup.lineup-job-schedule-shifts') ?? []) {
    each.one('lineup-dispatch-shift')?.remove();
    each.set({ 'is-ready-to-dispatch': false });
  }
  await visit(
    `/browse/branches/1/customers/${plan?.one('customer')?.id}/job-production-plans/${plan?.id}/edit?s=planning`,
  );
  await screen.findByText(/No shifts are ready to dispatch/);

  shift?.set({ 'is-ready-to-dispatch': true });
  await vi.advanceTimersByTimeAsync(61_000);
  await screen.findByText(/1 shift ready to dispatch/);

  // The user can dispatch while the next refresh is under way.
  const countBefore = demo.requests.length;
  demo.faults.add({ path: '/v1/lineups', until: new Promise(() => undefined) });
  await vi.advanceTimersByTimeAsync(60_000);
  await waitFor(() => expect(demo.requests.length).toBeGreaterThan(countBefore));
  expect(screen.getByRole('button', { name: 'Dispatch Lineup' })).not.toHaveAttribute('aria-disabled');
});

test.each(['Add Plan', 'Create Lineup'])(
  '"%s" leaves a plan on the lineup that a colleague has chosen meanwhile',
  async (action) => {
    const { user, demo, visit } = await startApp();
    const [plan] = demo.db.where('job-production-plans', { 'job-name': 'Dock Apron Repairs' });
    await visit(`/browse/branches/1/customers/2/job-production-plans/${plan?.id}/edit?s=planning`);
    await user.type(await screen.findByRole('textbox', { name: /Name of a new lineup/ }), 'Docks');

    const theirs = demo.db.add('lineups', { customer: 2, name: 'Night Docks' });
    demo.db.add('lineup-job-production-plans', { lineup: theirs, 'job-production-plan': plan });
    await user.click(screen.getByRole('button', { name: action }));

    await screen.findByText('Night Docks');
    expect(demo.db.where('lineup-job-production-plans', { 'job-production-plan': plan })).toHaveLength(1);
    expect(demo.db.where('lineups', { name: 'Docks' })).toEqual([]);
  },
);

test("whoever edits a plan without managing the customer reads its lineup, but cannot dispatch other jobs' trucks", async () => {
  const { demo, visit } = await startApp({
    as: 'customer',
    prepare({ db }) {
      for (const row of db.where('customer-memberships', { user: 3 })) row.set({ kind: 'operations' });
    },
  });
  const plan = demo.db
    .where('lineup-job-schedule-shifts', { 'is-ready-to-dispatch': true })
    .map((shift) => shift.one('job-schedule-shift.job.job-production-plan'))
    .find((row) => row?.one('customer')?.id === '1');
  for (const shift of plan?.many('lineup-job-production-plan.lineup.lineup-job-schedule-shifts') ?? [])
    shift.one('lineup-dispatch-shift')?.remove();

  await visit(`/browse/branches/1/customers/1/job-production-plans/${plan?.id}/edit?s=planning`);
  await screen.findByText(/This plan is on it/);
  expect(screen.queryByRole('button', { name: 'Dispatch Lineup' })).toBeNull();
});
