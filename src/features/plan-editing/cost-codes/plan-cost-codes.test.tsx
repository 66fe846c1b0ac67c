import { spawn } from '@core/tasks/spawn';
import { Masking } from '@data/masking/masking';
import { CostCodes } from '@features/plan-pages/show/sections/cost-codes';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { LocalSettings } from '@platform/storage/local-settings';
import { ProjectCostCodes } from '@records/option-lists/project-cost-codes';
import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startServices } from '@testing/start-services';
import { startWithPlan } from '@testing/start-with-plan';
import { assert, describe, expect, it, vi } from 'vitest';
import { CostCodesCard } from './cost-codes-card';
import { importCostCode } from './imported-cost-codes';
import { PlanCostCodePicker } from './plan-cost-code-picker';
import { chooseCostCode, type CostCodeChoice, removeCostCode } from './plan-cost-codes';

async function startPicker(selectedId: string | null = null) {
  const started = await startWithPlan();
  const choose = (choice: CostCodeChoice) =>
    spawn(started.plan, () => chooseCostCode(started.plan, choice, selectedId));

  return { ...started, choose };
}

describe('picking a cost code', () => {
  it('imports a code that reads like the chosen one’s id, with its whole description, and links it once', async () => {
    const { choose, row, plan } = await startPicker('3');

    await choose({ code: '3', description: 'Mill | Fill' });
    const id = await choose({ code: '3', description: 'Mill | Fill' });

    const linked = row.many('job-production-plan-cost-codes').map((link) => link.one('cost-code'));
    expect(linked.map((code) => code?.text('description'))).toEqual([`${plan.jobNumber} - 3 - Mill | Fill`]);
    expect(id).toBe(linked[0]?.id);
  });

  it('stamps an imported description that the customer has already', async () => {
    const { choose, row } = await startPicker();

    await choose({ code: '215', description: 'Milling' });

    expect(row.many('cost-codes')[0]?.text('description')).toMatch(
      /215 - Milling \(\d{4}-\d\d-\d\dT[\d:]{8}[+-]\d\d:\d\d\)$/,
    );
  });

  it('takes the code that the customer has, also while private information is hidden', async () => {
    const { app, store, demo } = await startServices({
      provide: (each) => each.use(LocalSettings).setSetting(null, 'isHidingPrivateInformation', true),
    });
    await app.use(Masking).prepare();
    const plan = await store.find('job-production-plan', '1');
    const known = demo.db.add('cost-codes', { code: '77-4', description: 'Mill', customer: plan.customerId });

    const imported = await spawn(plan, () => importCostCode(plan, { code: '77-4', description: 'Mill' }));
    expect(imported.id).toBe(known.id);
    expect(imported.code).not.toBe('77-4');
  });

  it('does not add a code that a colleague has added meanwhile', async () => {
    const { app, plan, row, demo, choose } = await startPicker();
    await app.use(PlanParts).costCodes(plan.id).load();
    demo.db.add('job-production-plan-cost-codes', { 'job-production-plan': row, 'cost-code': 3 });

    expect(await choose('3')).toBe('3');
    expect(row.many('job-production-plan-cost-codes')).toHaveLength(1);
  });

  it('reports nothing when the plan refuses the code', async () => {
    const { plan, demo, show, user } = await startWithPlan();
    const onChange = vi.fn<(id: string | null) => void>();
    demo.faults.add({
      method: 'POST',
      path: '/v1/job-production-plan-cost-codes',
      status: 422,
      detail: 'Closed',
    });
    show(<PlanCostCodePicker label="Cost code" plan={plan} value={null} onChange={onChange} />);

    await pickOption(user, 'Cost code', '310: Aggregate Base');

    await screen.findByText('Closed');
    expect(onChange).not.toHaveBeenCalled();
    expect(plan.jobProductionPlanCostCodes).toEqual([]);
  });

  it('lists a picked code on the plan although the form is left at once', async () => {
    const { plan, demo, row, show, user } = await startWithPlan();
    const form = show(<PlanCostCodePicker label="Cost code" plan={plan} value={null} />);
    const linked = () => row.many('cost-codes').length;

    await pickOption(user, 'Cost code', '310: Aggregate Base');
    await waitFor(() => expect(linked()).toBe(1));

    // The second pick loads the list again.
    const release = demo.faults.hold({ method: 'GET', path: '/v1/job-production-plan-cost-codes' });
    await pickOption(user, 'Cost code', '410: Binder Course');
    form.unmount();
    release();

    await waitFor(() => expect(linked()).toBe(2));
  });

  it('offers only the project’s codes on a plan that is held to them', async () => {
    const { plan, demo, row, show, user } = await startWithPlan();
    const project = demo.db.add('projects', { name: 'Ring Road', broker: 1 });
    demo.db.add('project-cost-codes', { project, customer: 1, 'cost-code': 2 });
    Object.assign(plan, { projectId: project.id, isValidatingProjectCostCodes: true });
    show(<PlanCostCodePicker label="Cost code" plan={plan} value={null} />);

    const select = screen.getByRole('combobox', { name: 'Cost code' });
    await waitFor(() => expect(select.textContent).toBe('Select'));
    await user.click(select);
    await user.click(await screen.findByRole('option'));

    await waitFor(() => expect(row.many('cost-codes').map(({ id }) => id)).toEqual(['2']));
  });

  it('says so when the customer’s codes could not be loaded', async () => {
    const { plan, demo, show, user } = await startWithPlan();
    demo.faults.add({ path: '/v1/cost-codes', status: 422, detail: 'Ledger locked' });
    show(<PlanCostCodePicker label="Cost code" plan={plan} value={null} />);

    await user.click(screen.getByRole('combobox', { name: 'Cost code' }));

    expect(await screen.findAllByText(/Ledger locked/)).not.toEqual([]);
  });

  it('offers the customer’s codes before the outside system has sent its own', async () => {
    const { plan, demo, show, user } = await startWithPlan();
    const release = demo.faults.hold({ method: 'POST', path: '/v1/job-cost-code-references' });
    show(<PlanCostCodePicker label="Cost code" plan={plan} value={null} />);

    await user.click(screen.getByRole('combobox', { name: 'Cost code' }));
    await screen.findByRole('option', { name: /Milling/ });

    release();
    await user.keyboard('Marking');
    await screen.findByRole('option', { name: /Pavement Marking/ });
  });

  it('goes on saying that the job’s imported codes could not be had while others are searched for', async () => {
    const { plan, demo, show, user, networkIdle } = await startWithPlan();
    demo.faults.add({
      method: 'POST',
      path: '/v1/job-cost-code-references',
      status: 422,
      detail: 'Ledger locked',
    });
    show(<PlanCostCodePicker label="Cost code" plan={plan} value={null} />);

    await user.click(screen.getByRole('combobox', { name: 'Cost code' }));
    await screen.findByText(/Ledger locked/);
    await user.keyboard('agg');
    await waitFor(() => expect(demo.requests.at(-1)?.address).toContain('agg'));
    await networkIdle();

    expect(screen.getByText(/Ledger locked/)).toBeTruthy();
  });
});

describe.each([
  ['form', CostCodesCard],
  ['page', CostCodes],
])('a cost code on the plan’s %s', (_, List) => {
  async function startList(refusal?: { status: number }) {
    const { plan, demo, row, show, networkIdle } = await startWithPlan();
    const project = demo.db.add('projects', { name: 'Ring Road', broker: 1 });
    demo.db.add('project-cost-codes', {
      project,
      customer: 1,
      'cost-code': 2,
      'explicit-cost-code-description': 'Shoulder Work',
    });
    demo.db.add('job-production-plan-cost-codes', { 'job-production-plan': row, 'cost-code': 2 });
    row.set({ project });
    await plan.reload();
    if (refusal) demo.faults.add({ path: '/v1/project-cost-codes', ...refusal });

    show(<List plan={plan} />);
    return { networkIdle, customersWords: demo.db.get('cost-codes', 2).text('description') };
  }

  it('is described in the words of the project', async () => {
    await startList();

    await screen.findByText(/Shoulder Work/);
  });

  it('says so if it is no longer used, as in a copy of an earlier plan', async () => {
    const { plan, demo, row, show } = await startWithPlan();
    demo.db.get('cost-codes', 2).set({ 'is-active': false });
    demo.db.add('job-production-plan-cost-codes', { 'job-production-plan': row, 'cost-code': 2 });

    show(<List plan={plan} />);
    await screen.findByText('No longer active');
  });

  it('says so if it is not of the project to whose codes the plan is held, as after a change of the project', async () => {
    const { plan, demo, row, show } = await startWithPlan();
    for (const code of [1, 2])
      demo.db.add('job-production-plan-cost-codes', { 'job-production-plan': row, 'cost-code': code });
    const project = demo.db.add('projects', { name: 'Ring Road', broker: 1 });
    demo.db.add('project-cost-codes', { project, customer: row.one('customer'), 'cost-code': 2 });
    row.set({ project, 'is-validating-project-cost-codes': true });

    show(<List plan={await plan.reload()} />);
    expect(await screen.findAllByText('Not of this project')).toHaveLength(1);
  });

  it('is described in those of the customer if the user may not see the project’s', async () => {
    const { customersWords, networkIdle } = await startList({ status: 403 });

    await screen.findByText((text) => text.includes(customersWords));
    await networkIdle();
    expect(screen.queryByRole('alert')).toBeNull();
  });
});

it('removes a cost code although the user leaves the plan at once', async () => {
  const { show, user, demo, plan, row } = await startWithPlan();
  demo.db.add('job-production-plan-cost-codes', { 'job-production-plan': row, 'cost-code': 2 });
  const { unmount } = show(<CostCodesCard plan={plan} />);
  const remove = await screen.findByRole('button', { name: /^Remove/ });

  const respond = demo.faults.hold({ method: 'GET' });
  await user.click(remove);
  unmount();
  respond();
  await waitFor(() => expect(row.many('job-production-plan-cost-codes')).toEqual([]));
});

it('removes only the cost codes that no segment uses', async () => {
  const { app, choose, plan, segments, row } = await startPicker();
  for (const id of ['1', '2', '3']) await choose(id);
  assert(segments[0]);
  segments[0].costCodeId = '1';
  // A colleague has charged another segment.
  row.many('job-production-plan-segments')[1]?.set({ 'cost-code': 2 });

  for (const link of await app.use(PlanParts).costCodes(plan.id).load())
    await spawn(plan, () => removeCostCode(plan, link));

  expect(row.many('cost-codes').map(({ id }) => id)).toEqual(['1', '2']);
});

it('loads a project’s cost codes again after a failure, and for another customer', async () => {
  const { app, demo } = await startWithPlan();
  const codes = app.use(ProjectCostCodes);
  demo.faults.add({ path: '/v1/project-cost-codes', status: 422, times: 1 });

  await expect(codes.forProject('1', '1').load()).rejects.toBeDefined();
  expect(await codes.forProject('1', '2').load()).toEqual([]);
  expect(await codes.forProject('1', '1').load()).not.toEqual([]);
});
