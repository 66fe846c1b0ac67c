import { StartTimeCalculator } from '@features/plan-editing/trucking/start-time-calculator';
import { addDays } from '@lib/dates/day';
import { screen, waitFor } from '@testing-library/react';
import { startWithPlan } from '@testing/start-with-plan';
import { expect, test } from 'vitest';
import { JobSiteStartTime } from './start-editors';

test("a night's work that reaches the job site after midnight is proposed for that day", async () => {
  const { show, user, plan, row } = await startWithPlan();
  row.set({ 'start-time': '23:55', 'start-site': 'MaterialSite|1' });
  show(<JobSiteStartTime plan={await plan.reload()} />);

  await user.click(screen.getByRole('button', { name: 'Set' }));
  await user.click(await screen.findByRole('button', { name: 'Save' }));

  await waitFor(() => expect(row.text('explicit-job-site-start-time')).toMatch(/^00:/));
  expect(row.text('explicit-job-site-start-on')).toBe(addDays(row.text('start-on'), 1));
});

test('trucks for a job that begins at midnight start on the evening before', async () => {
  const { show, user, plan, row } = await startWithPlan();
  const day = row.text('start-on');
  row.set({ 'start-time': '00:00', 'explicit-job-site-start-time': '00:05' });
  const jobSiteStart = row.get('job-site-start-at');
  show(<StartTimeCalculator plan={await plan.reload()} />);

  await user.click(screen.getByRole('button', { name: 'Calculate' }));
  await user.click(await screen.findByRole('button', { name: /^Start at 11:\d\d PM$/ }));

  await waitFor(() => expect(row.text('start-time')).toMatch(/^23:/));
  expect([row.text('start-on'), row.get('job-site-start-at')]).toEqual([addDays(day, -1), jobSiteStart]);
});
