import { addPlan } from '@demo/domains/plans/add-plan';
import { screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, onTestFinished, test, vi } from 'vitest';

const PLANS = '/browse/branches/1/job-production-plans';

test('a list that stays open catches up by itself', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  onTestFinished(() => void vi.useRealTimers());

  const { demo, answered } = await startApp({ at: `${PLANS}?startOn=2020-06-10` });
  await screen.findByText('No plans on this day');
  await answered();

  addPlan(demo.db.get('job-sites', 1), { 'job-name': 'Zinnia', 'start-on': '2020-06-10' });
  await vi.advanceTimersByTimeAsync(120_000);

  expect(await screen.findByRole('link', { name: 'Zinnia' })).toBeVisible();
});

test('a search that failed does not claim to have found nothing', async () => {
  await startApp({
    at: `${PLANS}?jobNameOrNumber=zinnia`,
    prepare: ({ faults }) => faults.add({ path: '/v1/job-production-plans', status: 422, detail: 'Refused' }),
  });

  await screen.findByText('Refused');
  expect(screen.queryByText(/plans found/)).toBeNull();
});
