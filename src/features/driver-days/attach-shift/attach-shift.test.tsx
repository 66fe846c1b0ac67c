import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { AttachShift } from './attach-shift';

test('only a shift that can join the day is added, also by the id of its customer shift, and never by a double click', async () => {
  const { user, store, show, demo, networkIdle } = await startPiece();
  const { db } = demo;
  const dayId = liveShiftOf(db).one('trucker-shift-set')?.id ?? '';
  const driverDay = await store.find('trucker-shift-set', dayId, { include: 'trucker,driver' });
  show(<AttachShift driverDay={driverDay} afterSave={() => {}} onCancel={() => {}} />);
  const { shift, customerShift } = addWorkingShift(db, db.calendar.minutesAfter(60));

  async function find(id: string) {
    await user.clear(await screen.findByRole('textbox'));
    await user.type(screen.getByRole('textbox'), id);
    await user.click(screen.getByRole('button', { name: 'Find Shift' }));
  }

  for (const [id, message] of [
    ['../x', /Unable to locate shift with id/],
    [liveShiftOf(db, 4).id, /belongs to different trucker/],
    [liveShiftOf(db).id, /Shift already in set/],
  ] as const) {
    await find(id);
    expect(await screen.findByText(message)).toBeVisible();
  }

  await user.clear(screen.getByRole('textbox'));
  await user.type(screen.getByRole('textbox'), customerShift.id);
  await user.dblClick(screen.getByRole('button', { name: 'Find Shift' }));
  const add = await screen.findByRole('button', { name: 'Add Shift' });
  await user.click(add);
  await networkIdle();
  expect(shift.one('trucker-shift-set')?.id).not.toBe(dayId);

  await waitFor(async () => {
    await user.click(add);
    expect(shift.one('trucker-shift-set')?.id).toBe(dayId);
  });
});
