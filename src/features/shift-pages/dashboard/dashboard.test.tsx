import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { formatDay } from '@lib/dates/format-in-zone';
import { range } from '@lib/lists/range';
import { screen, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { TimeCardStatus, UpcomingShifts } from './sections';

const MINUTES_PER_DAY = 60 * 24;

test("a trucker's upcoming shifts are the next ten, today's first", async () => {
  const { show, demo } = await startPiece();
  const { calendar } = demo.db;
  // There are more shifts than the list shows, and the latest ones are created first.
  for (const days of range(0, 11).toReversed())
    addWorkingShift(demo.db, calendar.minutesAfter(1 + days * MINUTES_PER_DAY));

  show(<UpcomingShifts truckerId="1" />);

  const rows = await screen.findAllByRole('listitem');
  expect(rows).toHaveLength(10);
  expect(rows[0]).toHaveTextContent(formatDay(calendar.today, 'ddd, MMM D'));
});

test('a shift without a time card counts only if it needs one', async () => {
  const { show, demo } = await startPiece();
  const { db } = demo;
  for (const shift of db.all('tender-job-schedule-shifts')) shift.remove();
  for (const [isExpected, isManaged] of [
    [true, true],
    [false, true],
    [true, false],
  ]) {
    const { shift } = addWorkingShift(db, db.calendar.at(-1, '07:00'), {
      'is-expecting-time-card': isExpected,
    });
    shift.one('job-schedule-shift')?.set({ 'is-managed': isManaged });
  }

  show(<TimeCardStatus truckerId="1" />);

  const label = await screen.findByText('No time card');
  expect(label.nextElementSibling).toHaveTextContent(/^1$/);
});

test.each(['No time card', 'Rejected'])('the count "%s" leads to the shift that it counts', async (label) => {
  const { user } = await startApp({
    as: 'trucker',
    at: '/browse/branches/1/truckers/1/dashboard',
    prepare({ db }) {
      for (const shift of db.all('tender-job-schedule-shifts')) shift.remove();
      const startAt = db.calendar.at(-1, '07:00');
      const [, rejected] = [startAt, startAt, db.calendar.at(0, '19:00')].map(
        (start) => addWorkingShift(db, start, { 'is-expecting-time-card': true }).shift,
      );
      for (const shift of db.all('job-schedule-shifts')) shift.set({ 'is-managed': true });
      db.add('time-cards', {
        'tender-job-schedule-shift': rejected,
        status: 'rejected',
        'start-at': startAt,
      });
    },
  });

  const count = (await screen.findByText(label)).nextElementSibling as HTMLElement;
  await user.click(within(count).getByRole('link', { name: '1' }));

  const shifts = within(await screen.findByRole('list', { name: 'Shifts' }));
  expect(shifts.getAllByRole('listitem')).toHaveLength(1);
});

test.each([
  ['rejected', 'rejected'],
  ['editing', 'unsubmitted'],
])('a time card of last month that is still %s is one click away', async (status, word) => {
  const { user } = await startApp({
    as: 'trucker',
    at: '/browse/branches/1/truckers/1/dashboard',
    prepare({ db }) {
      for (const card of db.where('time-cards', { status })) card.set({ status: 'approved' });
      const startAt = db.calendar.at(-30, '07:00');
      const endAt = db.calendar.minutesAfter(480, startAt);
      db.where('time-cards', { trucker: 1 }).at(-1)?.set({ status, 'start-at': startAt, 'end-at': endAt });
    },
  });

  const line = await screen.findByText(`1 earlier ${word} time card waits, too.`);
  const box = within(line.closest<HTMLElement>('[data-tone]') ?? document.body);
  await user.click(box.getByRole('button', { name: 'Show' }));
  const shifts = within(await screen.findByRole('list', { name: 'Shifts' }));
  expect(shifts.getAllByRole('listitem')).toHaveLength(1);
});

test('a shift of four days ago that got no time card is named to the trucker, and one click away', async () => {
  const { user } = await startApp({
    as: 'trucker',
    at: '/browse/branches/1/truckers/1/dashboard',
    prepare({ db }) {
      const { shift } = addWorkingShift(db, db.calendar.at(-4, '07:00'), { 'is-expecting-time-card': true });
      shift.one('job-schedule-shift')?.set({ 'is-managed': true });
    },
  });

  const line = await screen.findByText(/earlier missing time cards? waits?, too\.$/);
  const box = within(line.closest<HTMLElement>('[data-tone]') ?? document.body);
  await user.click(box.getByRole('button', { name: 'Show' }));
  const shifts = within(await screen.findByRole('list', { name: 'Shifts' }));
  await shifts.findByText(/Test Strip/);
});
