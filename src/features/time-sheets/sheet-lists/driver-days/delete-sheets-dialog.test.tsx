import { screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { DeleteSheetsDialog } from './delete-sheets-dialog';
import { DRIVER_DAY_QUERY } from './driver-days';

async function startDialog() {
  const piece = await startPiece({ as: 'operations' });
  const { demo, store } = piece;
  const { db } = demo;
  const rows = db.all('trucker-shift-sets').slice(0, 2);
  const sheets = rows.map((subject) => {
    subject.one('time-sheet')?.remove();
    return db.add('time-sheets', { subject, status: 'editing' });
  });
  const days = await store.query('trucker-shift-set', {
    ...DRIVER_DAY_QUERY,
    filter: { id: rows.map(({ id }) => id).join(',') },
  });
  const onClose = vi.fn<() => void>();
  const { unmount } = piece.show(<DeleteSheetsDialog days={days} onClose={onClose} />);
  const isLeft = () => sheets.map(({ handle }) => !!db.rowAt(handle));

  return { ...piece, sheets, isLeft, onClose, unmount };
}

test('a time sheet that was submitted while the dialog was open is not deleted', async () => {
  const { app, user, sheets, isLeft, onClose } = await startDialog();

  sheets[0]?.set({ status: 'submitted' });
  await user.click(await screen.findByRole('button', { name: 'Delete 2 Time Sheets' }));
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(isLeft()).toEqual([true, false]);
  expect(flashTexts(app)).toContain('1 of 2 time sheets left out: now submitted.');
});

test('the time sheets are deleted although the user leaves the page at once', async () => {
  const { demo, user, isLeft, unmount } = await startDialog();
  const respond = demo.faults.hold({ method: 'GET', path: '/v1/time-sheets' });

  await user.click(await screen.findByRole('button', { name: 'Delete 2 Time Sheets' }));
  unmount();
  respond();
  await waitFor(() => expect(isLeft()).toEqual([false, false]));
});
