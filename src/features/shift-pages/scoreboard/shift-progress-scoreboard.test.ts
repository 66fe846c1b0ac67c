import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test("a row counts its shift's accepted tickets that were not voided, and of their quantities only the tons", async () => {
  const { store } = await startServices();

  const quantity = (amount: number, name: string) =>
    store.create('shift-progress-scoreboard.material-unit-of-measure-quantity', {
      quantity: amount,
      unitOfMeasure: store.create('shift-progress-scoreboard.unit-of-measure', { name }),
    });
  const ticket = (status: 'accepted' | 'rejected', isVoided = false) =>
    store.create('shift-progress-scoreboard.material-transaction', {
      status,
      isVoided,
      materialUnitOfMeasureQuantities: [quantity(12.5, 'Ton'), quantity(3, 'Cubic Yard')],
    });

  const row = store.create('shift-progress-scoreboard.job-schedule-shift', {
    acceptedBrokerTenderJobScheduleShift: store.create(
      'shift-progress-scoreboard.tender-job-schedule-shift',
      {
        materialTransactions: [ticket('accepted'), ticket('rejected'), ticket('accepted', true)],
      },
    ),
  });

  expect(row.acceptedLoads).toBe(1);
  expect(row.acceptedTons).toBe(12.5);
});
