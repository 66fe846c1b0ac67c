import { spawn } from '@core/tasks/spawn';
import { waitUntil } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import { startWithPlan } from '@testing/start-with-plan';
import { Confirm } from '@ui/overlays/confirm';
import { assert, expect, it } from 'vitest';
import { leaveProject } from './leave-project';
import type { PlanRevenueItem } from './revenue-item-form';
import { RevenueItemsForm } from './revenue-items-form';

async function startWithItem() {
  const started = await startWithPlan();
  const { app, store, plan } = started;
  plan.projectId = '1';
  await store.query('project-estimate-set-lite', { filter: { project: '1' } });

  const props = { plan, planItems: [] as PlanRevenueItem[] };
  const section = new RevenueItemsForm(app, props);
  await section.itemsOfProject.wait();
  const [item] = section.offeredItems;
  assert(item);
  section.selectProjectPhaseRevenueItem(item);
  const [form] = section.forms;
  assert(form);

  const savedQuantities = () =>
    started.row
      .many('job-production-plan-project-phase-revenue-items')
      .map((each) => each.number('quantity'));

  return { ...started, props, section, form, savedQuantities };
}

it('plans a share of the bid, and brings the item’s cost codes onto the plan', async () => {
  const { section, form, savedQuantities, row } = await startWithItem();

  form.setQuantityFromPercentage(0.25);
  form.setQuantityFromPercentage(0);
  await spawn(section, () => section.save());

  expect(savedQuantities()).toEqual([Number(form.item.bidQuantity) / 4]);
  expect(form.percentageGroup).toBe(0.25);
  expect(row.many('cost-codes')).not.toEqual([]);
});

it('sends every change of a quantity, a lump sum’s shares too, but nothing that is no number', async () => {
  const { section, form, savedQuantities, demo } = await startWithItem();
  const saveAs = (quantity: string) => {
    form.setQuantity(quantity);
    return spawn(section, () => form.save());
  };

  await saveAs('lots');
  expect(form.validations.messages).toEqual(['Quantity must be a number']);
  expect(section.validations.isInvalid).toBe(true);
  expect(savedQuantities()).toEqual([]);

  await saveAs('');
  for (const [typed, saved] of [
    ['0.25', 0.25],
    ['0.75', 0.75],
    ['1,212', 1212],
    ['1212.5', 1212.5],
  ] as const) {
    await saveAs(typed);
    expect(savedQuantities()).toEqual([saved]);
  }

  const requestCount = demo.requests.length;
  await saveAs('1,212.50');
  expect(demo.requests).toHaveLength(requestCount);
});

it('fails, and saves no quantity, when the plan refuses a cost code', async () => {
  const { section, form, savedQuantities, demo } = await startWithItem();
  demo.faults.add({
    method: 'POST',
    path: '/v1/job-production-plan-cost-codes',
    status: 422,
    detail: 'Closed',
  });
  form.setQuantity(100);

  await expect(spawn(section, () => section.save())).rejects.toThrow('Closed');
  expect(savedQuantities()).toEqual([]);
});

it('creates only the refused items at a second try', async () => {
  const { section, savedQuantities, demo } = await startWithItem();
  const [other] = section.offeredItems;
  assert(other);
  section.selectProjectPhaseRevenueItem(other);
  for (const [index, form] of section.forms.entries()) form.setQuantity(100 + index);

  demo.faults.add({
    method: 'POST',
    path: '/v1/job-production-plan-project-phase-revenue-items',
    status: 422,
    detail: 'Busy',
    times: 1,
  });
  await expect(spawn(section, () => section.save())).rejects.toThrow('Busy');
  await spawn(section, () => section.save());

  expect(savedQuantities()).toEqual([101, 100]);
});

it('never doubles an item that a colleague has added meanwhile, and replaces its quantity only on purpose', async () => {
  const { demo, row, section, form, savedQuantities } = await startWithItem();
  demo.db.add('job-production-plan-project-phase-revenue-items', {
    'job-production-plan': row,
    'project-phase-revenue-item': form.item.id,
    quantity: 700,
  });
  form.setQuantity(100);
  const save = () => spawn(section, () => section.save());

  await expect(save()).rejects.toThrow('Somebody else has planned 700');
  expect(savedQuantities()).toEqual([700]);

  await save();
  expect(savedQuantities()).toEqual([100]);
});

it('leave the plan with their project, if the user says so', async () => {
  const { app, plan, section, form, row, savedQuantities } = await startWithItem();
  row.set({ project: 1 });
  form.setQuantity(5);
  await spawn(section, () => section.save());

  await saveValues(plan, { projectId: '2' });
  for (const isMeant of [false, true]) {
    const leaving = spawn(plan, () => leaveProject(plan));
    (await waitUntil(() => app.use(Confirm).current)).answer(isMeant);
    await leaving;
    expect(savedQuantities()).toHaveLength(isMeant ? 0 : 1);
  }
});

it('a plan that gets another project gives its shifts the wages of that project, if it has them', async () => {
  const { plan, row, demo } = await startWithPlan();
  const wagesOf = (project: number) => demo.db.where('project-labor-classifications', { project });
  const [operator, laborer] = wagesOf(1);
  const [newOperator, newLaborer] = wagesOf(2);
  newLaborer?.remove();
  const shifts = [operator, laborer, null].map((wage) =>
    demo.db.add('job-schedule-shifts', {
      job: row.one('zombie-job'),
      'project-labor-classification': wage,
    }),
  );

  await saveValues(plan, { projectId: '2' });
  await spawn(plan, () => leaveProject(plan));
  expect(shifts.map((shift) => shift.one('project-labor-classification')?.id)).toEqual([
    newOperator?.id,
    laborer?.id,
    undefined,
  ]);
});
