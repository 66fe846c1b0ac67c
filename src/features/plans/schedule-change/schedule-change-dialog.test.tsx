import { addDays } from '@lib/dates/day';
import { screen, waitFor } from '@testing-library/react';
import { startWithPlan } from '@testing/start-with-plan';
import { expect, test } from 'vitest';
import { ScheduleChangeDialog } from './schedule-change-dialog';

test('a plan moves without a question although part of its crew is booked then, and keeps them', async () => {
  const { show, user, demo, plan, row } = await startWithPlan();
  const day = row.text('start-on');
  const [startAt, resource] = [row.text('start-at'), demo.db.get('laborers', 1)];
  const hoursLater = (hours: number, days = 0) =>
    new Date(Date.parse(startAt) + (hours + 24 * days) * 3_600_000).toISOString();
  const place = (values: object) =>
    demo.db.add('labor-requirements', {
      'is-validating-overlapping': true,
      'resource-classification': 1,
      resource,
      ...values,
    });

  const kept = place({ 'job-production-plan': row, 'start-at': startAt, 'end-at': hoursLater(8) });
  place({ 'job-production-plan': 30, 'start-at': hoursLater(0, 7), 'end-at': hoursLater(8, 7) });
  show(
    <ScheduleChangeDialog
      plan={await plan.reload()}
      startAt={new Date(hoursLater(0, 7))}
      onClose={() => {}}
    />,
  );

  await user.click(screen.getByRole('button', { name: 'Change Schedule' }));
  await waitFor(() => expect(row.text('start-on')).toBe(addDays(day, 7)));
  expect(kept.one('resource')).toBe(resource);
});

test.each([
  ['07:00', 'Material site start', '2', { 'start-at': [0, '14:00'] }],
  ['23:00', 'Material site start', '12:30', { 'start-at': [1, '00:30'] }],
  ['23:00', 'Job site start', '12:30', { 'start-at': [0, '23:00'], 'job-site-start-at': [1, '00:30'] }],
  [null, 'Job site start', '2', { 'job-site-start-at': [0, '14:00'] }],
] as const)(
  'a plan from %s whose %s is typed as "%s" moves to the hour that is meant',
  async (from, label, typed, starts) => {
    const { show, user, demo, plan, row } = await startWithPlan();
    row.set({ 'start-time': from, 'explicit-job-site-start-time': from ? null : '08:00' });
    const day = row.text('start-on');
    show(<ScheduleChangeDialog plan={await plan.reload()} onClose={() => {}} />);

    const time = screen.getByLabelText(`${label}: time`);
    await user.clear(time);
    await user.type(time, `${typed}{Tab}`);
    await user.click(screen.getByRole('button', { name: 'Change Schedule' }));

    await waitFor(() => {
      for (const [field, [days, at]] of Object.entries(starts))
        expect(row.get(field)).toBe(demo.db.calendar.at(addDays(day, days), at));
    });
  },
);

test('a job that is put off by more than half a year moves to a coming day, and not to the last year', async () => {
  const { show, user, demo, plan, row } = await startWithPlan();
  show(<ScheduleChangeDialog plan={await plan.reload()} onClose={() => {}} />);

  const day = screen.getByLabelText('Material site start: date');
  await user.clear(day);
  await user.type(day, '12/21{Tab}');
  await user.click(screen.getByRole('button', { name: 'Change Schedule' }));

  const [year] = demo.db.calendar.today.split('-');
  await waitFor(() => expect(row.text('start-on')).toBe(`${year}-12-21`));
});

test('whoever puts off a plan that has begun reads first that its hours move with it', async () => {
  const { show, demo, plan, row } = await startWithPlan();
  row.set({ status: 'approved' });
  await plan.reload();
  const startAt = new Date(demo.db.calendar.at(1, '07:00'));
  show(<ScheduleChangeDialog plan={plan} startAt={startAt} onClose={() => {}} />);

  expect(await screen.findByText(/moves with any hours so far\. To end the day early instead/)).toBeVisible();
});

test('the keyboard of a phone has a minus sign for shifts that are to come earlier', async () => {
  const { show, user, plan } = await startWithPlan();
  show(<ScheduleChangeDialog plan={plan} onClose={() => {}} />);
  await user.click(screen.getByRole('radio', { name: 'Shifts Only' }));

  expect(screen.getByLabelText('Minutes later')).toHaveAttribute('inputmode', 'text');
});
