import { screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';
import { DayChoice } from './day-choice';

test('a shift-click picks a run of days, less the weekend', async () => {
  const { app } = await startSession();
  const choice = new DayChoice(app, { initialDay: '2031-06-06' });

  choice.setSelectedDays([], '2031-06-09');
  expect(choice.selectedDays).toHaveLength(4);

  choice.setSelectedDays([], '2031-06-05');
  expect(choice.effectiveSelectedDays).toEqual(['2031-06-05', '2031-06-06', '2031-06-09']);
});

test('the first day that is picked replaces the proposed one, and further days join it', async () => {
  const { user } = await startApp({
    at: '/browse/branches/1/customers/1/job-production-plans/duplicate?selected-template-id=1',
  });
  const pick = async (name: RegExp) => user.click(await screen.findByRole('button', { name }));

  await pick(/June 16/);
  expect(screen.getByRole('button', { name: /^Duplicate/ }).textContent).toBe('Duplicate');
  expect(screen.getByText('Tue, Jun 16')).toBeDefined();

  await pick(/June 17/);
  expect(screen.getByRole('button', { name: /^Duplicate/ }).textContent).toBe('Duplicate to 2 Days');
});

test('a day on which a colleague has planned the job already says so', async () => {
  const { user } = await startApp({
    at: '/browse/branches/1/customers/1/job-production-plans/duplicate?selected-template-id=1',
    prepare: ({ db }) => {
      const job = { 'job-name': 'Elm Court', 'job-number': '77', customer: 1 };
      db.get('job-production-plans', 1).set(job);
      db.add('job-production-plans', { ...job, 'start-on': '2026-06-16', status: 'editing' });
      db.add('job-production-plans', { ...job, 'start-on': '2026-06-17', status: 'abandoned' });
    },
  });

  for (const day of [/June 16/, /June 17/])
    await user.click(await screen.findByRole('button', { name: day }));
  await screen.findByText('Tue, Jun 16 (a second plan)');
  expect(screen.getByText('Wed, Jun 17')).toBeVisible();
});

test("a plan is copied to tomorrow by the branch's settings, and a refusal is shown", async () => {
  const { user, demo, router } = await startApp({
    at: '/browse/branches/1/customers/1/job-production-plans/duplicate?selected-template-id=1',
    prepare: ({ db }) => db.get('broker-settings', 1).set({ 'default-duplicate-plan-segments': false }),
  });
  const { db } = demo;
  const button = await screen.findByRole('button', { name: 'Duplicate' });
  await waitFor(() => expect(button).toBeEnabled());

  demo.faults.add({
    path: '/v1/job-production-plan-duplications',
    status: 422,
    detail: 'Booked up',
    times: 1,
  });
  await user.click(button);
  await screen.findByText('Booked up');
  await user.click(button);

  await screen.findByText('Duplicated to 1 day');
  await router.settled();
  const copy = db.get('job-production-plans', router.current?.params.job_production_plan_id ?? '');
  const shiftsOf = (plan: typeof copy) =>
    plan.many('job-schedule-shifts').filter((row) => !row.get('cancelled-at'));

  expect([copy.text('start-on'), copy.text('status')]).toEqual([db.calendar.day(1), 'editing']);
  expect(copy.many('job-production-plan-segments')).toEqual([]);
  expect(copy.many('labor-requirements.resource')).toEqual([]);
  expect(shiftsOf(copy)).toHaveLength(shiftsOf(db.get('job-production-plans', 1)).length);
});
