import { screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { LaborEquipmentCost } from './labor-equipment-cost';

test("a plan's labor and equipment cost is entered, corrected, and refused without a planner", async () => {
  const { demo, store, show, user } = await startPiece();
  const row = demo.db
    .where('job-production-plans', { status: 'approved' })
    .find((each) => each.one('planner'));
  const planner = row?.one('planner');
  const rows = () => demo.db.where('plan-labor-equipment-costs', { 'job-production-plan': row });
  const enter = async (name: string, amount: string) => {
    await user.clear(await screen.findByLabelText(name));
    await user.type(screen.getByLabelText(name), amount);
    await user.click(screen.getByRole('button', { name: 'Save' }));
  };

  row?.set({ planner: null, 'raw-job-number': '4711' });
  const plan = await store.find('job-production-plan', row?.id ?? '');
  show(<LaborEquipmentCost plan={plan} />);
  await enter('Labor cost', '1200');
  await screen.findByText(/Planner/);
  expect(rows()).toEqual([]);

  row?.set({ planner });
  await plan.reload({ include: 'planner' });
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(rows()).toHaveLength(1));

  await enter('Equipment cost', '300.5');
  await screen.findByText('Total $1,500.50');
  await waitFor(() => expect(rows().map((each) => each.number('total-cost'))).toEqual([1500.5]));
});
