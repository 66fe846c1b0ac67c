import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { TenderRatesCard as TendersOfRate } from '@features/billing/rate-agreements/rates/tender-rates-card';
import { PlanRates } from '@features/shifts/tender-rates/plan-rates';
import { ShiftRates } from '@features/ticket-checks/review/table/shift-rates';
import { formatPrice } from '@lib/numbers/format-number';
import { screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startPiece } from '@testing/start-piece';
import { assert, expect, test, vi } from 'vitest';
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

test('with a fuel clause, every list of tendered rates shows the price at which the work is billed', async () => {
  const { show, demo, store } = await startPiece();
  const [work] = demo.db.all('service-type-unit-of-measure-quantities').flatMap((line) => {
    const shift = line.one('quantifies.tender-job-schedule-shift');
    const plan = shift?.one('job-schedule-shift.job-production-plan');
    if (!shift?.one('tender.rates') || plan?.text('status') !== 'approved') return [];

    return line.number('rate-adjustments-amount-broker') > 0 ? { line, shift, plan } : [];
  });
  assert(work);
  const tender = await store.find('broker-tender', work.shift.one('tender')?.id ?? '');

  show(
    <>
      <TenderRatesCard tender={tender} />
      <PlanRates planIds={[work.plan.id]} emptyText="None" />
      <ShiftRates shiftId={work.shift.id} />
      <TendersOfRate rateId={work.shift.one('tender.rates.parent-rate')?.id ?? ''} />
    </>,
  );

  const price = formatPrice(work.line.number('rate-amount-broker'));
  await waitFor(() => {
    for (const list of screen.getAllByRole('list', { name: 'Rates' })) expect(list).toHaveTextContent(price);
    expect(screen.getByRole('table', { name: 'Trucker rates' })).toHaveTextContent(price);
    expect(screen.getByRole('list', { name: 'Tenders with this rate' })).toHaveTextContent(price);
  });
  expect(screen.getAllByRole('list', { name: 'Rates' })).toHaveLength(2);
});

test('without the right to read cost indexes, the plain prices show, and the list asks for the indexes only once', async () => {
  const { show, demo, networkIdle } = await startPiece();
  const [tender] = demo.db.all('broker-tenders').filter((each) => each.one('rates.adjustments'));
  demo.faults.add({ path: 'adjustments', status: 403 });

  show(<PlanRates planIds={[tender?.one('job.job-production-plan')?.id ?? '']} emptyText="None" />);

  const price = formatPrice(tender?.one('rates')?.number('price-per-unit'));
  expect(await screen.findByRole('table', { name: 'Trucker rates' })).toHaveTextContent(price);
  await networkIdle();
  expect(demo.requests.filter(({ address }) => address.includes('adjustments'))).toHaveLength(1);
});
