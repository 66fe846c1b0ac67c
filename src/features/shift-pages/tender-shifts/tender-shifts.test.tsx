import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { ShiftDetails } from './shift-details';

test('an abandoned feedback is not sent with the pre-approval, whose removal gives both notices', async () => {
  const { show, user, demo, app } = await startPiece();
  const { shift } = addWorkingShift(demo.db, demo.db.calendar.minutesAfter(-60));

  show(<ShiftDetails plannedShiftId={shift.one('job-schedule-shift')?.id ?? ''} />);
  await user.click(await screen.findByRole('button', { name: 'Add Feedback' }));
  await user.type(await screen.findByRole('textbox', { name: 'Note' }), 'Late');
  await user.click(screen.getByRole('button', { name: 'Cancel' }));

  await user.click(await screen.findByRole('button', { name: 'Pre-approve' }));
  await screen.findByRole('form', { name: 'Pre-approval' });
  await user.click(screen.getByRole('button', { name: 'Pre-approve' }));
  await user.click(await screen.findByRole('button', { name: /^Delete/ }));
  await user.click(screen.getByRole('button', { name: 'Confirm Delete' }));

  await waitFor(() =>
    expect(flashTexts(app).slice(-2)).toEqual([
      'Time card pre-approval destroyed.',
      'Time card pre-approval deleted.',
    ]),
  );
  expect(shift.many('shift-feedbacks')).toEqual([]);
});
