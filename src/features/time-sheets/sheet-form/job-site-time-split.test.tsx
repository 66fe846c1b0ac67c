import { spawn } from '@core/tasks/spawn';
import { sortBy } from '@lib/lists/sort-by';
import { screen, within } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { JobSiteTimeSplit } from './job-site-time-split';
import { openTimeSheetForm } from './open-time-sheet-form';

const at = (hour: number) => new Date(Date.UTC(2030, 4, 14, hour));

test('a driver’s time on the site of each job is charged to a cost code of that job, and a closed one is marked', async () => {
  const { app, store, demo, show, user } = await startPiece();
  const { db } = demo;
  const driver = db.get('users', 1);
  const codes = db.all('cost-codes').slice(0, 2);
  codes[1]?.set({ 'is-active': false });
  const planIds = codes.map((code, index) => {
    const plan = db.add('job-production-plans', { 'job-name': `Job ${index}`, customer: 1 });
    db.add('job-production-plan-cost-codes', { 'job-production-plan': plan, 'cost-code': code });
    db.add('job-site-times', {
      'job-production-plan': plan,
      user: driver,
      'start-at': at(8 + 2 * index).toISOString(),
      'end-at': at(10 + 2 * index).toISOString(),
    });
    return plan.id;
  });
  const sheet = await spawn(store, () =>
    openTimeSheetForm(app, {
      subjectId: db.all('trucker-shift-sets')[0]?.id ?? '',
      subjectModelName: 'trucker-shift-set',
      startAt: at(7),
      endAt: at(13),
    }),
  );
  show(<JobSiteTimeSplit sheet={sheet} planIds={planIds} driverId={driver.id} isDisabled={false} />);

  for (const [index, code] of codes.entries()) {
    const job = within(
      (await screen.findByText(new RegExp(`^2h, 0min on the job site · Job ${index}`)))
        .parentElement as HTMLElement,
    );
    await user.click(await job.findByRole('combobox'));
    const option = await screen.findByRole('option', { name: new RegExp(code.text('code')) });
    expect(option.textContent.includes('No longer active')).toBe(index === 1);
    await user.click(option);
    await user.click(job.getByRole('button', { name: 'Split Line Items' }));
  }
  const spans = sortBy(sheet.keptLineItems, 'startAt').map(({ startAt, costCodeId }) => [
    startAt?.getUTCHours(),
    costCodeId,
  ]);
  expect(spans).toEqual([
    [7, undefined],
    [8, codes[0]?.id],
    [10, codes[1]?.id],
    [12, undefined],
  ]);
});
