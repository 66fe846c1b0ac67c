import { spawn } from '@core/tasks/spawn';
import type { Row } from '@demo/database/row';
import { uniqBy } from '@lib/lists/uniq';
import { loadShiftsWaitingForDispatch } from '@records/lineup-view/queries';
import { screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startPiece } from '@testing/start-piece';
import { Confirm } from '@ui/overlays/confirm';
import { observer } from 'mobx-react-lite';
import { afterEach, expect, test, vi } from 'vitest';
import { DispatchForm } from './dispatch-form';

afterEach(() => vi.useRealTimers());

test('a countdown at whose end nothing is ready any more keeps the comment', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  const { user, demo, store, show } = await startPiece({ as: 'operations' });
  const [shift] = await store.query('lineup-view-only.lineup-job-schedule-shift', { include: 'lineup' });
  const form = (isReady: boolean) => (
    <DispatchForm waiting={shift && isReady ? [shift] : []} afterDispatch={() => {}} />
  );
  const before = demo.db.all('lineup-dispatches').length;

  const { rerender } = show(form(true));
  await user.type(screen.getByRole('textbox', { name: 'Comment' }), 'Gate 4');
  await user.click(screen.getByRole('button', { name: 'Dispatch 1 shift' }));
  rerender(form(false));
  await vi.advanceTimersByTimeAsync(3000);
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Cancel Dispatch' })).toBeNull());

  expect(screen.getByDisplayValue('Gate 4')).toBeTruthy();
  expect(demo.db.all('lineup-dispatches')).toHaveLength(before);
});

test('what a colleague has readied beyond what the button said goes out only with the user’s word, and truckers are accepted for only once', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  const { app, user, demo, store, show } = await startPiece({ as: 'operations' });
  const ready = demo.db
    .all('lineup-job-schedule-shifts')
    .filter(
      (row) => !row.one('lineup-dispatch-shift') && !row.one('job-schedule-shift')?.get('cancelled-at'),
    );
  const [first, second] = ready.filter((row) => row.one('lineup') === ready[0]?.one('lineup'));
  for (const row of ready) row.set({ 'is-ready-to-dispatch': row === first });
  const before = demo.db.all('lineup-dispatches').length;

  const waiting = await store.query('lineup-view-only.lineup-job-schedule-shift', {
    filter: { id: first?.id },
    include: 'lineup,trucker,job-schedule-shift',
  });
  show(<DispatchForm waiting={waiting} afterDispatch={() => {}} />);
  const acceptance = screen.getByRole('checkbox', { name: 'Accept for the truckers' });
  await user.click(acceptance);
  await user.click(screen.getByRole('button', { name: 'Dispatch 1 shift' }));
  second?.set({ 'is-ready-to-dispatch': true });
  await vi.advanceTimersByTimeAsync(3000);
  const confirm = app.use(Confirm);
  await waitFor(() =>
    expect(confirm.current?.message).toMatch(/^Meanwhile 1 more shift became ready.*accepted/),
  );
  expect(demo.db.all('lineup-dispatches')).toHaveLength(before);

  second?.set({ 'is-ready-to-dispatch': false });
  confirm.current?.answer(true);
  await waitFor(() => expect(confirm.current?.message).toMatch(/^Meanwhile 1 shift dropped out/));
  confirm.current?.answer(true);
  await waitFor(() => expect(demo.db.all('lineup-dispatches')).toHaveLength(before + 1));
  expect(demo.db.all('lineup-dispatches').at(-1)?.flag('auto-accept-trucker-tenders')).toBe(true);
  await waitFor(() => expect(acceptance).not.toBeChecked());
});

test('whoever leaves during the countdown is told that nothing was dispatched', async () => {
  const { app, user, demo, store, show } = await startPiece({ as: 'operations' });
  const waiting = await store.query('lineup-view-only.lineup-job-schedule-shift', { page: { limit: 1 } });
  const before = demo.db.all('lineup-dispatches').length;

  const { unmount } = show(<DispatchForm waiting={waiting} afterDispatch={() => {}} />);
  await user.click(screen.getByRole('button', { name: 'Dispatch 1 shift' }));
  unmount();

  await waitFor(() => expect(flashTexts(app).join()).toContain('Nothing was dispatched'));
  expect(demo.db.all('lineup-dispatches')).toHaveLength(before);
});

test('no truck is ordered for a plan that was scrapped after its shifts were ready, nor for one that is held back', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  const { user, app, demo, store, show } = await startPiece({ as: 'operations' });
  const { db } = demo;
  const planOf = (row: Row) => row.one('job-schedule-shift.job.job-production-plan');
  const linedUp = db
    .all('lineup-job-schedule-shifts')
    .filter(
      (row) => !row.one('lineup-dispatch-shift') && !row.one('job-schedule-shift')?.get('cancelled-at'),
    );
  const ready = uniqBy(linedUp, planOf).slice(0, 3);
  const lineup = ready[0]?.one('lineup');
  for (const row of ready) row.set({ lineup });
  for (const row of linedUp) row.set({ 'is-ready-to-dispatch': ready.includes(row) });
  const [good, scrapped, unapproved] = ready;
  for (const row of ready) planOf(row)?.set({ status: 'approved' });
  planOf(unapproved as Row)?.set({ status: 'editing' });

  const load = spawn(store, () => loadShiftsWaitingForDispatch(store, [lineup?.id ?? '']));
  const shifts = await load;
  const Form = observer(() => (
    <DispatchForm waiting={shifts.filter((shift) => shift.isWaitingForDispatch)} afterDispatch={() => {}} />
  ));
  show(<Form />);
  await user.click(screen.getByRole('button', { name: 'Hold Back' }));
  await user.click(await screen.findByRole('button', { name: 'Dispatch 2 shifts' }));
  planOf(scrapped as Row)?.set({ status: 'scrapped' });
  demo.faults.add({ method: 'PATCH', path: 'lineup-job-schedule-shifts', status: 422, times: 1 });
  await vi.advanceTimersByTimeAsync(3000);
  await user.click(await screen.findByRole('button', { name: 'Dispatch' }));

  // If a called-off shift cannot be held back, nothing is dispatched until the user agrees.
  await waitFor(() => expect(app.use(Confirm).current?.title).toBe('Dispatch all the same?'));
  await user.click(await screen.findByRole('button', { name: 'Not Yet' }));
  expect(good?.one('lineup-dispatch-shift')).toBeUndefined();
  await user.click(await screen.findByRole('button', { name: 'Dispatch 1 shift' }));
  await vi.advanceTimersByTimeAsync(3000);

  await waitFor(() => expect(good?.one('lineup-dispatch-shift')).toBeTruthy());
  expect([scrapped, unapproved].map((row) => row?.one('lineup-dispatch-shift'))).toEqual([
    undefined,
    undefined,
  ]);
});
