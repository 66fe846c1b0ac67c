import { sumBy } from '@lib/numbers/statistics';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test("a shift counts its accepted tickets' loads and tons, but no voided one", async () => {
  const { store, demo } = await startServices();
  const [voided] = demo.db
    .where('material-transactions', { status: 'accepted' })
    .filter((ticket) => ticket.one('tender-job-schedule-shift'));
  const shift = voided?.set({ 'is-voided': true }).one('tender-job-schedule-shift');
  const counted = (shift?.many('material-transactions') ?? []).filter(
    (ticket) => ticket !== voided && ticket.text('status') === 'accepted',
  );

  await store.query('calculations.material-transaction', {
    filter: { 'tender-job-schedule-shift': shift?.id },
    include: 'tender-job-schedule-shift,material-unit-of-measure-quantities.unit-of-measure',
  });
  const copy = store.peek('calculations.tender-job-schedule-shift', shift?.id ?? '');

  expect(counted.length).toBeGreaterThan(0);
  expect(copy?.loadCountAccepted).toBe(counted.length);
  expect(copy?.tons).toBeCloseTo(
    sumBy(counted, (ticket) => ticket.one('material-unit-of-measure-quantities')?.number('quantity')),
  );
});
