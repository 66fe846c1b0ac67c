import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { FlashMessages } from '@platform/flash/flash-messages';
import { screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { afterEach, expect, test, vi } from 'vitest';
import { BulkRequisitionButton, RequisitionButton } from './requisition-buttons';

afterEach(() => vi.useRealTimers());

test('of three requisitions two are refused for one reason: that shows once, and neither stays in the store', async () => {
  const { demo, store, show, user } = await startPiece({ as: 'planner' });
  const { db } = demo;
  const carded = db
    .all('time-cards')
    .slice(0, 2)
    .flatMap((card) => card.many('tender-job-schedule-shift'));
  const shiftIds = [...carded, addWorkingShift(db, db.calendar.at(-1)).shift].map(({ id }) => id);
  const onSuccess = vi.fn<() => void>();

  show(<BulkRequisitionButton shiftIds={shiftIds} onSuccess={onSuccess} />);
  await user.click(screen.getByRole('button', { name: 'Requisition 3 Time Cards' }));

  expect(await screen.findByText('2 requisitions could not be made')).toBeVisible();
  expect(screen.getAllByText(/already has a time card/)).toHaveLength(1);
  expect(onSuccess).toHaveBeenCalledOnce();
  expect(store.peekAll('shift-time-card-requisition')).toHaveLength(1);
});

test('the requisitions are made although the user leaves the page before the shifts are read', async () => {
  const { demo, show, user } = await startPiece({ as: 'planner' });
  const { shift } = addWorkingShift(demo.db, demo.db.calendar.at(-1));
  const respond = demo.faults.hold({ path: '/v1/tender-job-schedule-shifts' });

  const { unmount } = show(<BulkRequisitionButton shiftIds={[shift.id]} />);
  await user.click(screen.getByRole('button', { name: 'Requisition 1 Time Card' }));
  unmount();
  respond();
  await waitFor(() =>
    expect(
      demo.db.where('shift-time-card-requisitions', { 'tender-job-schedule-shift': shift }),
    ).toHaveLength(1),
  );
});

test('a user who has left reads how many requisitions were refused, and why', async () => {
  const { app, demo, show, user } = await startPiece({ as: 'planner' });
  const { shift } = addWorkingShift(demo.db, demo.db.calendar.at(-1));
  const path = '/v1/shift-time-card-requisitions';
  const refuse = demo.faults.hold({ method: 'POST', path, status: 422, detail: 'Not yet' });

  const { unmount } = show(<BulkRequisitionButton shiftIds={[shift.id]} />);
  await user.click(screen.getByRole('button', { name: 'Requisition 1 Time Card' }));
  unmount();
  refuse();
  const notices = () => app.use(FlashMessages).queue.map(({ message, options }) => [options.label, message]);
  await waitFor(() => expect(notices()).toEqual([['1 requisition could not be made', 'Not yet']]));
});

test('a requisition that stays open is asked nine times quickly, then slowly, and not after six minutes', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  const { demo, clock, show, user, networkIdle } = await startPiece({ as: 'planner' });
  const { shift } = addWorkingShift(demo.db, demo.db.calendar.at(-1));

  show(<RequisitionButton shift={shift} />);
  await user.click(screen.getByRole('button', { name: 'Requisition Time Card' }));
  await screen.findByText('Working');
  demo.finishWork();
  demo.db.all('shift-time-card-requisitions').at(-1)?.set({ status: 'open' });

  async function checksAfter(times: number, pause: number) {
    for (let done = 0; done < times; done++) {
      await vi.advanceTimersByTimeAsync(pause);
      await networkIdle();
    }

    return demo.requests.filter(({ address }) =>
      decodeURIComponent(address).includes('requisitions?filter[id]'),
    ).length;
  }

  expect(await checksAfter(10, 5000)).toBe(9);
  expect(await checksAfter(1, 30_000)).toBe(10);

  clock.advance(6 * 60_000);
  expect(await checksAfter(3, 30_000)).toBe(11);
});
