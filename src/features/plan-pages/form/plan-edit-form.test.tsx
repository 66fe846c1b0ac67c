import { addPlan } from '@demo/domains/plans/add-plan';
import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, onTestFinished, test, vi } from 'vitest';

function useJumpingTime() {
  // Time passes as usual, and the tests can jump ahead.
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
}

test.each([
  ['Locations', 'job-production-plan-locations', { name: 'North gate' }, 'North gate'],
  [
    'Trailer classifications',
    'job-production-plan-trailer-classifications',
    { 'trailer-classification': 6 },
    'Lowboy',
  ],
])('what a colleague adds under "%s" comes to the form', async (card, type, values, text) => {
  useJumpingTime();
  const { demo, visit } = await startApp({ as: 'planner' });
  const plan = addPlan(demo.db.get('job-sites', 1), { status: 'submitted' });
  await visit(`/browse/branches/1/customers/1/job-production-plans/${plan.id}/edit?search=${card}`);
  await screen.findByRole('heading', { name: card });
  await waitFor(() => expect(screen.queryByText(/Loading/)).toBeNull());

  demo.db.add(type, { 'job-production-plan': plan, ...values });
  await vi.advanceTimersByTimeAsync(60_000);
  await screen.findByText(text);
});

test('the form follows what colleagues do to the plan, and keeps what is being typed', async () => {
  useJumpingTime();
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const numbers = { 'job-number': '26-1', 'raw-job-number': '26-1' };
  const row = addPlan(demo.db.get('job-sites', 1), { status: 'submitted', ...numbers });
  await visit(`/browse/branches/1/customers/1/job-production-plans/${row.id}/edit?s=job_parameters`);

  const name = await screen.findByRole('textbox', { name: 'Job name' });
  expect(screen.queryByText(/^On its tickets/)).toBeNull();
  await user.clear(name);
  await user.type(name, 'Elm Court');

  row.set({ 'job-number': '26-2', status: 'abandoned' });
  await vi.advanceTimersByTimeAsync(60_000);

  expect(await screen.findByText('This plan was abandoned')).toBeVisible();
  expect(screen.getByRole('textbox', { name: 'Job number' })).toHaveValue('26-2');
  screen.getByText('On its tickets: 26-1');
  expect(name).toHaveValue('Elm Court');
});

test("a new plan takes over its planner's implicit approval, although nobody opens that section", async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const add = (day: number, isImplicit: boolean | null) =>
    addPlan(demo.db.get('job-sites', 1), {
      planner: 9,
      'created-at': demo.db.calendar.at(day, '06:00'),
      'enable-implicit-time-card-approval': isImplicit,
    });
  const [old, recent] = [add(-9, null), add(0, null)];
  add(-1, true);

  for (const { id } of [old, recent]) {
    await visit(`/browse/branches/1/customers/1/job-production-plans/${id}/edit?s=planning`);
    await user.click(await screen.findByRole('button', { name: 'Done' }));
    await waitFor(() => expect(screen.queryByRole('button', { name: 'Done' })).toBeNull());
  }

  await waitFor(() => expect(recent.get('enable-implicit-time-card-approval')).toBe(true));
  expect(old.get('enable-implicit-time-card-approval')).toBeNull();
});

test('a foreman who is booked elsewhere can be taken back, and the form is then done', async () => {
  const { user, demo, visit, router } = await startApp({ as: 'planner' });
  const { id } = addPlan(demo.db.get('job-sites', 1), { status: 'submitted' });
  await visit(`/browse/branches/1/customers/1/job-production-plans/${id}/edit?s=job_parameters`);
  demo.faults.add({
    method: 'POST',
    path: '/v1/labor-requirements',
    status: 422,
    detail: 'Booked elsewhere',
  });

  await pickOption(user, 'Foreman', 'Joanne Pacheco');
  await screen.findByText(/Booked elsewhere/);
  await user.click(screen.getByRole('button', { name: 'Clear Foreman' }));
  await user.click(screen.getByRole('button', { name: 'Done' }));

  await waitFor(() => expect(router.current?.path).toMatch(new RegExp(`/${id}$`)));
});
