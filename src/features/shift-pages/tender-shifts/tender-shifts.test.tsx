import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { ShiftDetails } from './shift-details';
import { TenderRatesCard } from './tender-rates-card';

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

test('a list beside the details no longer names the status of a time card that was deleted there', async () => {
  const { show, user, demo, store } = await startPiece();
  const { shift } = addWorkingShift(demo.db, demo.db.calendar.minutesAfter(-60));
  demo.db.add('time-cards', { 'tender-job-schedule-shift': shift, status: 'rejected' });
  const plannedId = shift.one('job-schedule-shift')?.id ?? '';
  const status = () => store.peek('job-schedule-shift', plannedId)?.meta.time_card_status?.status;
  const afterChange = vi.fn<() => void>();

  show(<ShiftDetails plannedShiftId={plannedId} afterChange={afterChange} />);
  await user.click(await screen.findByRole('button', { name: 'Delete Time Card' }));
  expect(status()).toBe('rejected');

  await user.click(screen.getByRole('button', { name: 'Confirm Delete' }));
  await waitFor(() => expect(status()).toBeUndefined());
  expect(afterChange).toHaveBeenCalledOnce();
});

test("a shift's driver is changed among its details, and its tender's rate names the day's minimum", async () => {
  const { show, user, demo, store } = await startPiece();
  const { shift } = addWorkingShift(demo.db, demo.db.calendar.minutesAfter(60 * 24 * 40));
  const afterChange = vi.fn<() => void>();

  show(<ShiftDetails plannedShiftId={shift.one('job-schedule-shift')?.id ?? ''} afterChange={afterChange} />);
  await user.click(await screen.findByRole('radio', { name: 'Driver' }));
  const dialog = within(await screen.findByRole('dialog'));
  await user.click(
    within(await dialog.findByRole('list'))
      .getAllByRole('button')
      .at(-1) as HTMLElement,
  );
  await dialog.findByRole('button', { name: 'Remove' });
  await user.click(dialog.getByRole('button', { name: 'Update' }));

  await waitFor(() => expect(afterChange).toHaveBeenCalled());
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(screen.getByText(shift.one('seller-operations-contact')?.text('name') ?? 'nobody')).toBeVisible();

  const constraint = demo.db.where('shift-set-time-card-constraints', { name: 'Four-hour minimum' })[0];
  const rate = demo.db
    .all('rates')
    .find(
      (each) =>
        each.one('rated')?.is('broker-tenders') &&
        each.one('parent-rate.rated') === constraint?.one('constrained'),
    );
  show(<TenderRatesCard tender={await store.find('broker-tender', rate?.one('rated')?.id ?? '')} />);
  expect(await screen.findByText(/^Minimum of \$448\.00 for a driver's day/)).toBeVisible();
});
