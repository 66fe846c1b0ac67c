import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { OvertimeStartDialog } from './overtime-start-dialog';

test('hours that are saved after a reset stay, and negative ones are refused', async () => {
  const { show, user, demo, store } = await startPiece();
  const { shift: row } = addWorkingShift(demo.db, demo.db.calendar.now, {
    'hours-after-which-overtime-applies': 6,
  });
  const saves = () => demo.requests.filter(({ method }) => method === 'PATCH');

  show(
    <OvertimeStartDialog
      shift={await store.find('tender-job-schedule-shift', row.id)}
      others={[]}
      onClose={() => {}}
    />,
  );
  await user.click(await screen.findByRole('button', { name: 'Reset to Default' }));
  await waitFor(() => expect(row.get('hours-after-which-overtime-applies')).toBeNull());

  const hours = screen.getByRole('textbox', { name: /^Hours after/ });
  for (const typed of ['-0.5', '9']) {
    await user.clear(hours);
    await user.type(hours, `${typed}{Enter}`);
  }

  await waitFor(() => expect(row.get('hours-after-which-overtime-applies')).toBe(9));
  expect(saves()).toHaveLength(2);
});
