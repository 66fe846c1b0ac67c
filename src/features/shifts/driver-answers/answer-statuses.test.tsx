import { PostAssignmentDriverActionsPoller } from '@records/shift-changes/post-assignment-driver-actions-poller';
import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { AcknowledgementStatus } from './answer-statuses';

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
