import { PostAssignmentDriverActionsPoller } from '@records/shift-changes/post-assignment-driver-actions-poller';
import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { AcknowledgementStatus, RefusalStatus } from './answer-statuses';

test("statuses share one request, count only their own driver's answer, and stop polling when they have gone", async () => {
  const { show, demo, app } = await startPiece();
  const [own, other] = demo.db.all('driver-assignment-acknowledgements').map((answer) => ({
    tenderJobScheduleShiftId: answer.one('tender-job-schedule-shift')?.id,
    driverId: answer.one('driver')?.id,
  }));

  const { unmount } = show(
    <>
      <AcknowledgementStatus
        tenderJobScheduleShiftId={own?.tenderJobScheduleShiftId}
        driverId={own?.driverId}
      />
      <AcknowledgementStatus tenderJobScheduleShiftId={other?.tenderJobScheduleShiftId} driverId="1" />
    </>,
  );

  await screen.findByText(/^Acknowledged/);
  expect(screen.getAllByText('Not acknowledged')).toHaveLength(1);
  expect(demo.requests.filter(({ address }) => address.includes('-acknowledgements?'))).toHaveLength(1);

  unmount();
  await expect.poll(() => app.use(PostAssignmentDriverActionsPoller).pollTask.isRunning).toBe(false);
});

test('an acknowledgement from before the driver was assigned anew no longer counts', async () => {
  const { show, demo } = await startPiece();
  const [answer] = demo.db.all('driver-assignment-acknowledgements');
  const asked = {
    tenderJobScheduleShiftId: answer?.one('tender-job-schedule-shift')?.id,
    driverId: answer?.one('driver')?.id,
  };
  const acknowledgedAt = new Date(answer?.text('created-at') ?? '').getTime();
  const assigned = (minutes: number) => ({
    startAt: null,
    cancelledAt: null,
    sellerOperationsContactAssignedAt: new Date(acknowledgedAt + minutes * 60_000),
  });

  show(
    <>
      <AcknowledgementStatus {...asked} shift={assigned(-5)} />
      <AcknowledgementStatus {...asked} shift={assigned(5)} />
    </>,
  );

  await screen.findByText(/^Acknowledged/);
  expect(screen.getAllByText('Not acknowledged')).toHaveLength(1);
});

test('a refusal that is known already is read again by the next view that shows it', async () => {
  const { show, demo } = await startPiece();
  const [refusal] = demo.db.all('driver-assignment-refusals');
  const status = <RefusalStatus tenderJobScheduleShiftId={refusal?.one('tender-job-schedule-shift')?.id} />;
  refusal?.set({ comment: 'My truck is in the shop.' });
  const { unmount } = show(status);
  await screen.findByText('My truck is in the shop.');
  unmount();

  refusal?.set({ comment: 'I can start at noon.' });
  show(status);
  await screen.findByText('I can start at noon.');
});

test('a refusal on show follows what its driver makes of it', async () => {
  const { show, demo } = await startPiece();
  const [refusal] = demo.db.all('driver-assignment-refusals');
  refusal?.set({ comment: 'My truck is in the shop.' });
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  show(<RefusalStatus tenderJobScheduleShiftId={refusal?.one('tender-job-schedule-shift')?.id} />);
  await vi.advanceTimersByTimeAsync(2000);
  await screen.findByText('My truck is in the shop.');

  refusal?.set({ comment: 'I can start at noon.' });
  await vi.advanceTimersByTimeAsync(6 * 60_000);
  await screen.findByText('I can start at noon.');
});
