import { spawn } from '@core/tasks/spawn';
import { PlanParts } from '@features/plan-editing/editor/plan-parts';
import { ProjectCostCodes } from '@records/option-lists/project-cost-codes';
import { startWithPlan } from '@testing/start-with-plan';
import { assert, describe, expect, it, vi } from 'vitest';
import { CostCodeChoices } from './cost-code-choices';
import { removeCostCode } from './plan-cost-codes';

async function startPicker(value: string | null = null) {
  const started = await startWithPlan();
  const onChange = vi.fn<(id: string | null) => void>();
  const { setCostCodeTask } = new CostCodeChoices(started.app, { plan: started.plan, value, onChange });

  return { ...started, onChange, setCostCodeTask };
}

describe('picking a cost code', () => {
  it('imports a code that reads like the chosen one’s id, with its whole description, and links it once', async () => {
    const { setCostCodeTask, onChange, row, plan } = await startPicker('3');

    await setCostCodeTask.perform({ code: '3', description: 'Mill | Fill' });
    await setCostCodeTask.perform({ code: '3', description: 'Mill | Fill' });

    const linked = row.many('job-production-plan-cost-codes').map((link) => link.one('cost-code'));
    expect(linked.map((code) => code?.text('description'))).toEqual([`${plan.jobNumber} - 3 - Mill | Fill`]);
    expect(onChange).toHaveBeenLastCalledWith(linked[0]?.id);
  });

  it('stamps an imported description that the customer has already', async () => {
    const { setCostCodeTask, row } = await startPicker();

    await setCostCodeTask.perform({ code: '215', description: 'Milling' });

    expect(row.many('cost-codes')[0]?.text('description')).toMatch(
      /215 - Milling \(\d{4}-\d\d-\d\dT[\d:]{8}[+-]\d\d:\d\d\)$/,
    );
  });

  it('reports nothing when the plan refuses the code', async () => {
    const { setCostCodeTask, onChange, demo, store } = await startPicker();
    demo.faults.add({ method: 'POST', path: '/v1/job-production-plan-cost-codes', status: 422 });

    await setCostCodeTask.perform('1');

    expect(onChange).not.toHaveBeenCalled();
    expect(store.peekAll('job-production-plan-cost-code')).toEqual([]);
  });
});

it('removes only the cost codes that no segment uses', async () => {
  const { app, setCostCodeTask, plan, segments, row } = await startPicker();
  await setCostCodeTask.perform('1');
  await setCostCodeTask.perform('2');
  assert(segments[0]);
  segments[0].costCodeId = '1';

  for (const link of await app.use(PlanParts).costCodes(plan.id).load())
    await spawn(plan, () => removeCostCode(plan, link));

  expect(row.many('cost-codes').map(({ id }) => id)).toEqual(['1']);
});

it('loads a project’s cost codes again after a failure, and for another customer', async () => {
  const { app, demo } = await startWithPlan();
  const codes = app.use(ProjectCostCodes);
  demo.faults.add({ path: '/v1/project-cost-codes', status: 422, times: 1 });

  await expect(codes.forProject('1', '1').load()).rejects.toBeDefined();
  expect(await codes.forProject('1', '2').load()).toEqual([]);
  expect(await codes.forProject('1', '1').load()).not.toEqual([]);
});
