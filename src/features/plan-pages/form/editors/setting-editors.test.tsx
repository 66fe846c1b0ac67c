import { screen, waitFor } from '@testing-library/react';
import { startWithPlan } from '@testing/start-with-plan';
import { expect, test } from 'vitest';
import { ExpectTimeCards } from './setting-editors';

test('a truck that is lined up already expects a time card once its plan does', async () => {
  const { user, demo, show, plan, row } = await startWithPlan();
  row.set({ 'are-shifts-expecting-time-cards': false });
  const linedUp = demo.db.add('lineup-job-schedule-shifts', {
    lineup: 1,
    'job-schedule-shift': demo.db.add('job-schedule-shifts', { job: row.one('zombie-job') }),
    'is-expecting-time-card': false,
  });
  show(<ExpectTimeCards plan={await plan.reload()} />);

  await user.click(screen.getByRole('switch', { name: 'Expect time cards for shifts' }));
  await waitFor(() => expect(linedUp.get('is-expecting-time-card')).toBe(true));
  expect(row.get('are-shifts-expecting-time-cards')).toBe(true);
});
