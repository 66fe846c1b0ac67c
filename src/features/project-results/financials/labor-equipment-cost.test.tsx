import { screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { LaborEquipmentCost } from './labor-equipment-cost';

async function startCost() {
  const { demo, store, show, user } = await startPiece();
  const row = demo.db
    .where('job-production-plans', { status: 'approved' })
    .find((each) => each.one('planner'));
  row?.set({ 'raw-job-number': '4711' });

  return {
    row,
    demo,
    totals: () =>
      demo.db
        .where('plan-labor-equipment-costs', { 'job-production-plan': row })
        .map((each) => each.number('total-cost')),
    open: async () => {
      const plan = await store.find('job-production-plan', row?.id ?? '');
      show(<LaborEquipmentCost plan={plan} />);
      return plan;
    },
    enter: async (name: string, amount: string) => {
      await user.clear(await screen.findByLabelText(name));
      await user.type(screen.getByLabelText(name), amount);
      await user.click(screen.getByRole('button', { name: 'Save' }));
    },
    save: () => user.click(screen.getByRole('button', { name: 'Save' })),
  };
}

test("a plan's labor and equipment cost is entered, corrected, and refused without a planner or job number", async () => {
  const { row, totals, open, enter, save } = await startCost();
  const planner = row?.one('planner');
  row?.set({ planner: null, 'raw-job-number': null });
  const plan = await open();
  await enter('Labor cost', '1200');
  await screen.findByText(/Planner/);
  screen.getByText(/^The plan’s job numbers on tickets/);
  expect(totals()).toEqual([]);

  row?.set({ planner, 'raw-job-number': '4711' });
  await plan.reload({ include: 'planner' });
  await save();
  await waitFor(() => expect(totals()).toEqual([1200]));

  await enter('Equipment cost', '300.5');
  await screen.findByText('Total $1,500.50');
  await waitFor(() => expect(totals()).toEqual([1500.5]));
});

test('a cost that a colleague enters meanwhile counts in the total', async () => {
  const { row, demo, totals, open, enter } = await startCost();
  await open();
  await screen.findByLabelText('Labor cost');
  demo.db.add('plan-labor-equipment-costs', {
    'job-production-plan': row,
    'labor-cost': 900,
    'total-cost': 900,
  });

  await enter('Equipment cost', '300');
  await waitFor(() => expect(totals()).toEqual([1200]));
});

test("after a lost response, a user's own cost is not taken for a colleague's", async () => {
  const { demo, totals, open, enter, save } = await startCost();
  await open();
  demo.faults.add({ method: 'POST', path: '/v1/plan-labor-equipment-costs', drop: 'response', times: 1 });
  await enter('Labor cost', '1200');
  await screen.findByText(/could not be reached/);

  await save();
  await screen.findByText('The cost was saved.');
  expect(totals()).toEqual([1200]);
});
