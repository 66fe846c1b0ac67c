import { FailureReporter } from '@core/tasks/failure-reporter';
import type { Row } from '@demo/database/row';
import { cancelTenderShift } from '@demo/domains/tenders/cancellations';
import { screen, waitFor, within } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { assert, expect, test, vi } from 'vitest';
import { DispatchList } from './dispatch-list';

test('a shift that was taken off a dispatch long fulfilled is no longer counted', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  const { demo, show } = await startPiece({ as: 'operations' });
  const [dispatch] = demo.db
    .all('lineup-dispatches')
    .filter((row) => row.many('lineup-dispatch-shifts').length > 1);
  dispatch?.set({ 'is-fulfilled': true, 'is-fulfilling': false });
  const shifts = dispatch?.many('lineup-dispatch-shifts') ?? [];
  const dispatchIds = [dispatch?.id ?? ''];
  show(<DispatchList dispatchIds={dispatchIds} afterFulfillment={() => {}} />);
  await screen.findByText(`${shifts.length} shifts`);

  shifts[0]?.remove();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(await screen.findByText(new RegExp(`^${shifts.length - 1} shifts?$`))).toBeTruthy();
});

test.each([
  ['was taken back from its trucker', 'accepted-broker-tender-job-schedule-shift', 1],
  ['the customer no longer orders', 'accepted-customer-tender-job-schedule-shift', 1],
  ['the customer no longer orders, now from another', 'accepted-customer-tender-job-schedule-shift', 2],
])(
  'whoever runs a dispatch again reads to whom it offers a shift that %s',
  async (_, cancelled, truckerId) => {
    const { app, demo, show, user } = await startPiece({ as: 'operations' });
    const accepted = 'accepted-broker-tender-job-schedule-shift';
    const linedUp = demo.db
      .all('lineup-job-schedule-shifts')
      .find((row) => row.one('lineup-dispatch-shift') && row.one(`job-schedule-shift.${accepted}`));
    const shift = linedUp?.one('job-schedule-shift');
    const dispatch = linedUp?.one('lineup-dispatch-shift.lineup-dispatch');
    const trucker = demo.db.get('truckers', truckerId);
    assert(shift && dispatch);
    const offersToTrucker = () =>
      shift.many('tender-job-schedule-shifts').filter((offer) => offer.one('tender.seller') === trucker);
    const offeredBefore = offersToTrucker().length;
    linedUp?.set({ trucker });
    cancelTenderShift(shift.one(cancelled) as Row);
    show(<DispatchList dispatchIds={[dispatch.id]} afterFulfillment={() => {}} />);
    const run = async (answer: string) => {
      await user.click(await screen.findByRole('button', { name: 'Run Again' }));
      const question = within(await screen.findByRole('alertdialog', { name: 'Offer 1 shift again?' }));
      question.getByText(new RegExp(trucker.text('company-name')));
      await user.click(question.getByRole('button', { name: answer }));
    };
    const runs = () => demo.requests.filter(({ address }) => address.includes('fulfillment-clerks'));

    await user.click(await screen.findByRole('button', { name: 'Details of the dispatch' }));
    demo.faults.add({ path: '/v1/job-schedule-shifts', status: 422, detail: 'Not now', times: 1 });
    const report = vi.spyOn(app.use(FailureReporter), 'report').mockReturnValue();
    await user.click(await screen.findByRole('button', { name: 'Run Again' }));
    await waitFor(() => expect(report).toHaveBeenCalled());
    await run('Not Yet');
    expect(runs()).toHaveLength(0);

    await run('Run Again');
    await waitFor(() => expect(runs()).toHaveLength(1));
    demo.finishWork();
    expect(offersToTrucker()).toHaveLength(offeredBefore + 1);
  },
);

test('a trucker who was lined up after a refusal is not booked unasked when the dispatch runs again', async () => {
  const { demo, show, user } = await startPiece({ as: 'operations' });
  const accepted = 'job-schedule-shift.accepted-broker-tender-job-schedule-shift';
  const linedUp = demo.db
    .all('lineup-job-schedule-shifts')
    .find((row) => row.one('lineup-dispatch-shift') && row.one(accepted));
  const dispatch = linedUp?.one('lineup-dispatch-shift.lineup-dispatch');
  assert(dispatch);
  dispatch.set({ 'auto-accept-trucker-tenders': true });
  linedUp?.one(`${accepted}.tender`)?.set({ status: 'rejected' });
  const next = demo.db
    .all('truckers')
    .find((row) => row !== linedUp?.one('trucker') && row.one('broker')?.id === '1');
  linedUp?.set({ trucker: next });
  show(<DispatchList dispatchIds={[dispatch.id]} afterFulfillment={() => {}} />);

  await user.click(await screen.findByRole('button', { name: 'Details of the dispatch' }));
  await user.click(await screen.findByRole('button', { name: 'Run Again' }));
  const question = within(
    await screen.findByRole('alertdialog', { name: /^Accept \d+ shifts? for the truckers\?$/ }),
  );
  question.getByText(new RegExp(next?.text('company-name') ?? ''));
});

test('a dispatch runs again although the user leaves the page at once', async () => {
  const { demo, show, user } = await startPiece({ as: 'operations' });
  const [dispatch] = demo.db.all('lineup-dispatches');
  const { unmount } = show(<DispatchList dispatchIds={[dispatch?.id ?? '']} afterFulfillment={() => {}} />);
  await user.click(await screen.findByRole('button', { name: 'Details of the dispatch' }));

  const respond = demo.faults.hold({ path: '/v1/job-schedule-shifts' });
  await user.click(await screen.findByRole('button', { name: 'Run Again' }));
  unmount();
  respond();
  await waitFor(() =>
    expect(demo.requests.some(({ address }) => address.includes('fulfillment-clerks'))).toBe(true),
  );
});

test('a shift that still has its trucker is not asked about, although the customer has cancelled the order', async () => {
  const { demo, show, user } = await startPiece({ as: 'operations' });
  const linedUp = demo.db
    .all('lineup-job-schedule-shifts')
    .find(
      (row) =>
        row.one('lineup-dispatch-shift') &&
        row.one('job-schedule-shift.accepted-broker-tender-job-schedule-shift'),
    );
  const order = linedUp?.one('job-schedule-shift.accepted-customer-tender-job-schedule-shift');
  assert(order);
  order.set({ 'cancelled-at': demo.db.calendar.now });
  const dispatchId = linedUp?.one('lineup-dispatch-shift.lineup-dispatch')?.id ?? '';
  show(<DispatchList dispatchIds={[dispatchId]} afterFulfillment={() => {}} />);

  await user.click(await screen.findByRole('button', { name: 'Details of the dispatch' }));
  await user.click(await screen.findByRole('button', { name: 'Run Again' }));
  await waitFor(() =>
    expect(demo.requests.some(({ address }) => address.includes('fulfillment-clerks'))).toBe(true),
  );
});
