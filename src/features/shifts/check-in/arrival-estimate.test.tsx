import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { CHICAGO } from '@testing/zones';
import { expect, test, vi } from 'vitest';
import { ArrivalEstimateButton } from './arrival-estimate-button';

test('the truck of a late shift is expected after midnight, not at noon', async () => {
  const { demo, user, show } = await startPiece({ as: 'planner' });
  const { calendar } = demo.db;
  const { id } = demo.db.add('tender-job-schedule-shifts', {});
  const afterSave = vi.fn<() => void>();
  const shift = { id, startAt: new Date(calendar.at(0, '23:30')), timeZoneId: CHICAGO };
  show(<ArrivalEstimateButton shift={shift} afterSave={afterSave} />);

  await user.click(screen.getByRole('button', { name: 'Estimate Arrival' }));
  await user.clear(await screen.findByLabelText('Expected at: time'));
  await user.keyboard('12:15{Tab}');
  await user.click(screen.getByRole('button', { name: 'Send' }));
  await waitFor(() => expect(afterSave).toHaveBeenCalled());

  const estimate = demo.db.all('expected-time-of-arrivals').at(-1);
  expect(estimate?.text('expected-at')).toBe(calendar.at(1, '00:15'));
});

test('a driver who is late is asked when the truck will come, and does not send the start that has passed', async () => {
  const { demo, user, show } = await startPiece({ as: 'driver' });
  const { calendar } = demo.db;
  const { id } = demo.db.add('tender-job-schedule-shifts', {});
  const estimates = () =>
    demo.db
      .where('expected-time-of-arrivals', { 'tender-job-schedule-shift': id })
      .map((each) => each.text('expected-at'));
  const shift = { id, startAt: new Date(calendar.at(0, '09:00')), timeZoneId: CHICAGO };
  show(<ArrivalEstimateButton shift={shift} />);

  await user.click(screen.getByRole('button', { name: 'Estimate Arrival' }));
  await user.click(await screen.findByRole('button', { name: 'Send' }));
  expect(screen.getByText('This time has passed.')).toBeVisible();
  expect(estimates()).toEqual([]);

  await user.clear(screen.getByLabelText('Expected at: time'));
  await user.keyboard('11:15{Tab}');
  await user.click(screen.getByRole('button', { name: 'Send' }));
  await waitFor(() => expect(estimates()).toEqual([calendar.at(0, '11:15')]));
});

test('a truck whose driver is not sure yet is not reported as on time by adding a note', async () => {
  const { demo, user, store, show } = await startPiece({ as: 'planner' });
  const { db } = demo;
  const { shift: row } = addWorkingShift(db, db.calendar.minutesAfter(60));
  db.add('expected-time-of-arrivals', { 'tender-job-schedule-shift': row, unsure: true });
  const include = 'job-schedule-shift,expected-time-of-arrivals';
  show(<ArrivalEstimateButton shift={await store.find('tender-job-schedule-shift', row.id, { include })} />);

  await user.click(screen.getByRole('button', { name: 'Estimate Arrival' }));
  await user.type(await screen.findByRole('textbox', { name: 'Note' }), 'Flat tire');
  await user.click(screen.getByRole('button', { name: 'Send' }));
  await screen.findByText(/^Expected at can.t be blank/);
});

test('a late truck is still expected late after somebody has added a note', async () => {
  const { demo, user, store, show } = await startPiece({ as: 'planner' });
  const { db } = demo;
  const { shift: row } = addWorkingShift(db, db.calendar.minutesAfter(60));
  const expectedAt = db.calendar.minutesAfter(105);
  db.add('expected-time-of-arrivals', { 'tender-job-schedule-shift': row, 'expected-at': expectedAt });
  const include = 'job-schedule-shift,expected-time-of-arrivals';
  show(<ArrivalEstimateButton shift={await store.find('tender-job-schedule-shift', row.id, { include })} />);

  await user.click(screen.getByRole('button', { name: 'Estimate Arrival' }));
  await user.type(await screen.findByRole('textbox', { name: 'Note' }), 'Flat tire');
  await user.click(screen.getByRole('button', { name: 'Send' }));

  const estimates = () => row.many('expected-time-of-arrivals').map((each) => each.get('expected-at'));
  await waitFor(() => expect(estimates()).toEqual([expectedAt, expectedAt]));
});

test.each([
  ['07:00', '6:45', '06:45'],
  ['07:00', '3:30', '15:30'],
  ['20:00', '7:45', '19:45'],
])('for a start at %s, the truck that comes at "%s" is expected at %s', async (start, typed, expected) => {
  const { demo, user, show } = await startPiece({ as: 'driver' });
  const { calendar } = demo.db;
  const { id } = demo.db.add('tender-job-schedule-shifts', {});
  const shift = { id, startAt: new Date(calendar.at(1, start)), timeZoneId: CHICAGO };
  show(<ArrivalEstimateButton shift={shift} />);

  await user.click(screen.getByRole('button', { name: 'Estimate Arrival' }));
  await user.clear(await screen.findByLabelText('Expected at: time'));
  await user.keyboard(`${typed}{Tab}`);
  await user.click(screen.getByRole('button', { name: 'Send' }));

  await waitFor(() =>
    expect(demo.db.all('expected-time-of-arrivals').at(-1)?.text('expected-at')).toBe(
      calendar.at(1, expected),
    ),
  );
});
