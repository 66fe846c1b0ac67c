import { addPlan } from '@demo/domains/plans/add-plan';
import { addHours, addMinutes, minutesBetween } from '@lib/dates/instant';
import { screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { startServices } from '@testing/start-services';
import { CHICAGO } from '@testing/zones';
import { expect, test, vi } from 'vitest';
import { JobSiteTimeForm } from './job-site-time-form';
import { JobSiteTimeValues } from './job-site-time-values';

test("a new time proposes the first hour of the plan's day at the job site", async () => {
  const { store, show, user, demo } = await startPiece();
  const plan = await store.find('job-production-plan', '1');
  const onClose = vi.fn<() => void>();

  show(<JobSiteTimeForm planId="1" timeZoneId={CHICAGO} onClose={onClose} />);
  await user.click(await screen.findByRole('combobox', { name: 'Person' }));
  await screen.findAllByRole('option');
  await user.keyboard('{ArrowDown}{Enter}');
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());

  const saved = store.peekAll('job-site-time').at(-1);
  expect(saved?.startAt).toEqual(plan.jobSiteStartAt);
  expect(saved?.endAt).toEqual(addHours(plan.jobSiteStartAt ?? 0, 1));
  expect(demo.db.get('job-site-times', saved?.id ?? '').one('user')).toBeDefined();
});

test.each([
  ['20:00', '1:30a', 330],
  ['07:00', '6:30', -30],
  ['07:00', '1', 360],
])('if work begins at %s, "%s" is %d minutes later', async (startTime, typed, minutes) => {
  const { store, show, user, demo } = await startPiece();
  const row = addPlan(demo.db.get('job-sites', 1), { 'start-on': '2026-03-02', 'start-time': startTime });
  const plan = await store.find('job-production-plan', row.id);
  const onClose = vi.fn<() => void>();
  show(<JobSiteTimeForm planId={row.id} timeZoneId={CHICAGO} onClose={onClose} />);

  const start = await screen.findByRole('textbox', { name: 'Start: time' });
  await user.clear(start);
  await user.type(start, `${typed}{Tab}`);
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());

  const saved = store.peekAll('job-site-time').at(-1);
  expect(minutesBetween(plan.startAt ?? 0, saved?.startAt ?? 0)).toBe(minutes);
});

test.each([
  [30, 45],
  [45, 45],
  [60, 120],
])('with an end at minute 45, a start at minute %d leaves the end at minute %d', async (start, end) => {
  const { app } = await startServices();
  const at = (minutes: number) => addMinutes('2026-05-14T12:00:00Z', minutes);
  const values = new JobSiteTimeValues(app, { planId: '1', startAt: at(0), endAt: at(45) });
  values.setUp();

  values.startAt = at(start);

  expect(values.endAt).toEqual(at(end));
});

test('a time cannot end before it starts', async () => {
  const { app } = await startServices();
  const [startAt, endAt] = [new Date('2026-05-14T22:00:00Z'), new Date('2026-05-14T06:00:00Z')];
  const values = new JobSiteTimeValues(app, { planId: '1', startAt, endAt });
  values.setUp();

  expect(values.validations.messages).toEqual(['The end is before the start.']);
});
