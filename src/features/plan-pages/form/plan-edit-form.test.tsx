import { addPlan } from '@demo/domains/plans/add-plan';
import { screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, onTestFinished, test, vi } from 'vitest';

test('the form follows what colleagues do to the plan, and keeps what is being typed', async () => {
  // Runs with the real time, and can jump ahead.
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const row = addPlan(demo.db.get('job-sites', 1), { status: 'submitted', 'job-number': '26-1' });
  await visit(`/browse/branches/1/customers/1/job-production-plans/${row.id}/edit?s=job_parameters`);

  const name = await screen.findByRole('textbox', { name: 'Job name' });
  await user.clear(name);
  await user.type(name, 'Elm Court');

  row.set({ 'job-number': '26-2', status: 'abandoned' });
  await vi.advanceTimersByTimeAsync(60_000);

  expect(await screen.findByText('This plan was abandoned')).toBeVisible();
  expect(screen.getByRole('textbox', { name: 'Job number' })).toHaveValue('26-2');
  expect(name).toHaveValue('Elm Court');
});
