import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { phasesInOrder } from './estimates';

/** A project without plans passes any filter on dates. Otherwise a new project would not be listed. */
const hasPlan = (project: Row, test: (plan: Row) => boolean) => {
  const plans = project.many('job-production-plans');

  return plans.length === 0 || plans.some(test);
};

function refuseIfAny(rows: readonly Row[], reason: string): void {
  if (rows.length > 0) throw invalid(reason);
}

export const projectListFilters = resource('projects', {
  filters: {
    customer: 'project-customers.customer',
    'job-start-on-min': (project, { text }) =>
      hasPlan(project, (plan) => plan.text('start-on') >= text.slice(0, 10)),
    'job-start-on-max': (project, { text }) =>
      hasPlan(project, (plan) => plan.text('start-on') <= text.slice(0, 10)),
  },
});

export const phaseEditing = resource('project-phases', {
  required: ['project', 'name'],
  dependents: ['project-phase-dates-estimates'],
  onCreate(phase) {
    const others = phase.many('project.project-phases').filter((each) => each !== phase);
    phase.set({ sequence: Math.max(-1, ...others.map((each) => each.number('sequence'))) + 1 });
  },
  onUpdate(phase) {
    const position = phase.get('sequence-position');
    if (typeof position !== 'number') return;

    const others = phasesInOrder(phase).filter((each) => each !== phase);
    for (const [sequence, each] of others.toSpliced(position, 0, phase).entries()) each.set({ sequence });
    phase.set({ 'sequence-position': null });
  },
  onDelete: (phase) =>
    refuseIfAny(phase.many('project-phase-revenue-items'), 'A phase with revenue items cannot be deleted.'),
});

export const revenueItemEditing = resource('project-revenue-items', {
  required: ['project', 'unit-of-measure'],
  dependents: ['price-estimates', 'quantity-estimates'],
  onDelete: (item) =>
    refuseIfAny(item.many('project-phase-revenue-items'), 'Remove the revenue item from its phases first.'),
});

export const phaseRevenueItemEditing = resource('project-phase-revenue-items', {
  required: ['project-phase', 'project-revenue-item'],
  defaults: { 'quantity-strategy': 'direct' },
  dependents: ['quantity-estimates', 'project-phase-cost-items'],
  onDelete(item) {
    refuseIfAny(item.many('project-phase-revenue-item-actuals'), 'An item with actuals cannot be deleted.');
    refuseIfAny(item.many('job-production-plan-project-phase-revenue-items'), 'The item is on a plan.');
  },
});

export const costItemEditing = resource('project-phase-cost-items', {
  required: ['project-phase-revenue-item', 'project-cost-classification', 'unit-of-measure'],
  filters: { project: 'project-phase-revenue-item.project-phase.project' },
  dependents: ['price-estimates', 'quantity-estimates'],
  onDelete: (item) =>
    refuseIfAny(item.many('project-phase-cost-item-actuals'), 'A cost item with actuals cannot be deleted.'),
});

export const costActualEditing = resource('project-phase-cost-item-actuals', {
  required: ['project-phase-cost-item', 'quantity'],
  onCreate(cost) {
    const revenue = cost.one('project-phase-revenue-item-actual');

    for (const key of ['job-production-plan', 'job-production-plan-project-phase-revenue-item'])
      cost.set({ [key]: revenue?.one(key) ?? null });
  },
});
