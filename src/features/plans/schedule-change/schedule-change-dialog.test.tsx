import { addDays } from '@lib/dates/day';
import { screen, waitFor, within } from '@testing-library/react';
import { startWithPlan } from '@testing/start-with-plan';
import { expect, test } from 'vitest';
import { ScheduleChangeDialog } from './schedule-change-dialog';

test('whoever would lose their place is named before the plan moves, also without a preview', async () => {
  const { show, user, demo, plan, row } = await startWithPlan();
  const day = row.text('start-on');
  const [startAt, resource] = [row.text('start-at'), demo.db.get('laborers', 1)];
  const hoursLater = (hours: number, days = 0) =>
    new Date(Date.parse(startAt) + (hours + 24 * days) * 3_600_000).toISOString();
  const place = (values: object) =>
    demo.db.add('labor-requirements', { 'is-validating-overlapping': true, resource, ...values });

  const kept = place({ 'job-production-plan': row, 'start-at': startAt, 'end-at': hoursLater(8) });
  place({ 'job-production-plan': 30, 'start-at': hoursLater(0, 7), 'end-at': hoursLater(8, 7) });
  show(
    <ScheduleChangeDialog
      plan={await plan.reload()}
      startAt={new Date(hoursLater(0, 7))}
      onClose={() => {}}
    />,
  );

  const press = (name: string) => user.click(screen.getByRole('button', { name }));
  await press('Change Schedule');
  const question = await screen.findByRole('alertdialog');
  expect(within(question).getByText(/taken off this plan/)).toHaveTextContent(resource.text('nickname'));
  await user.click(within(question).getByRole('button', { name: 'No' }));
  await screen.findByText('Part of the crew loses its place');
  expect([row.text('start-on'), kept.one('resource')]).toEqual([day, resource]);

  // Those who stay behind keep their place, since their time does not change.
  await user.click(screen.getByRole('checkbox', { name: 'Move crew requirements too' }));
  await press('Change Schedule');
  await waitFor(() => expect(row.text('start-on')).toBe(addDays(day, 7)));
  expect(kept.one('resource')).toBe(resource);
});
