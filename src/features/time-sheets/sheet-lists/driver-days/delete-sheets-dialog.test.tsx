import { screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { DeleteSheetsDialog } from './delete-sheets-dialog';
import { DRIVER_DAY_QUERY } from './driver-days';

test('a time sheet that was submitted while the dialog was open is not deleted', async () => {
  const { app, demo, store, user, show } = await startPiece({ as: 'operations' });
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
  let isClosed = false;
  show(<DeleteSheetsDialog days={days} onClose={() => (isClosed = true)} />);

  sheets[0]?.set({ status: 'submitted' });
  await user.click(await screen.findByRole('button', { name: 'Delete 2 Time Sheets' }));
  await waitFor(() => expect(isClosed).toBe(true));
  expect(sheets.map(({ handle }) => !!db.rowAt(handle))).toEqual([true, false]);
  expect(flashTexts(app)).toContain('1 of 2 time sheets left out: now submitted.');
});
