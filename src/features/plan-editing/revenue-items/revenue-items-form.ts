import { tracked } from '@core/reactive/tracked';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { failuresOf } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { linkCostCode } from '@features/plan-editing/cost-codes/plan-cost-codes';
import type { Plan } from '@features/plans/editor/plan-editor';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { sortProjectPhaseRevenueItems } from '@records/project-items/item-order';
import {
  formsOf,
  groupedByPhase,
  type PercentageGroup,
  percentageGroupsOf,
  type PhaseRevenueItem,
  type PlanRevenueItem,
  RevenueItemForm,
} from './revenue-item-form';
import { rivalError } from './rival-error';

const PHASE_INCLUDE = [
  'project-phase',
  'project-revenue-item.unit-of-measure',
  'quantity-estimates',
  'project-phase-cost-items.cost-code',
].map((path) => `project-phase-revenue-items.${path}`);

/** All the revenue items of a plan, edited and saved together. */
export class RevenueItemsForm extends ViewState<{ plan: Plan; planItems: readonly PlanRevenueItem[] }> {
  @tracked accessor includeCostCodes = true;

  /** Grouped again only when an item is added. Otherwise, rows would move while the user types. */
  @tracked accessor phases = groupedByPhase(formsOf(this.props.plan.id, this.props.planItems));

  readonly validations: Validations = validations(this, () => ({ forms: validates.hasMany() }));

  readonly itemsOfProject = computedTask(
    this,
    () => this.props.plan.projectId,
    function* (project) {
      const phases = yield* this.use(QueryAll).perform('project-phase', {
        filter: { project },
        include: PHASE_INCLUDE,
        meta: { 'project-phase': 'sequence-index' },
      });

      return sortProjectPhaseRevenueItems(phases.flatMap((phase) => phase.projectPhaseRevenueItems));
    },
  );

  get forms(): RevenueItemForm[] {
    return this.phases.flatMap(({ forms }) => forms);
  }

  get percentageGroups(): PercentageGroup[] {
    return percentageGroupsOf(this.props.planItems);
  }

  get offeredItems(): PhaseRevenueItem[] {
    return (this.itemsOfProject.value ?? []).filter((item) => !this.forms.some((form) => form.item === item));
  }

  /** Adds an item. It begins with the share that is planned for another item of its phase. */
  selectProjectPhaseRevenueItem(item: PhaseRevenueItem): void {
    const form = new RevenueItemForm(this.props.plan.id, item);
    const sibling = this.forms.find(
      (other) => other.item.projectPhaseId === item.projectPhaseId && other.share > 0,
    );
    if (sibling) form.setQuantityFromPercentage(sibling.share);

    this.phases = groupedByPhase([...this.forms, form]);
  }

  *save(): Flow {
    yield* this.findRivals();

    if (this.includeCostCodes) {
      const costItems = this.forms.flatMap(({ item }) => item.projectPhaseCostItems);

      for (const id of uniq(compact(costItems.map(({ costCodeId }) => costCodeId)))) {
        yield* linkCostCode(this.props.plan, id);
      }
    }

    const store = this.use(Store);

    // Waits for all saves, also after a failure. If one were cancelled, a second try could create its item twice.
    const [failure] = yield* failuresOf(this.forms.map((form) => spawn(store, () => form.save())));
    if (failure) throw failure;
  }

  /**
   * Finds the new items that colleagues have put on the plan meanwhile, so that this save changes them and adds none twice. If
   * that would replace a quantity, the first save fails and says so.
   */
  private *findRivals(): Flow {
    const { plan, planItems } = this.props;
    const newForms = this.forms.filter(({ model }) => !model);
    if (newForms.length === 0) return;

    const present = yield* orIfFailed(this.use(PlanParts).revenueItems(plan.id).reload(), planItems);
    const replaced: PlanRevenueItem[] = [];

    for (const form of newForms) {
      form.model = present.find((each) => each.projectPhaseRevenueItemId === form.item.id);
      if (form.model && form.quantity && Number(form.quantity) !== form.model.quantity)
        replaced.push(form.model);
    }

    if (replaced.length > 0) throw rivalError(replaced);
  }
}
