import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { groupRecordsBy } from '@lib/lists/group-by';
import { roundTo, safeDivide } from '@lib/numbers/arithmetic';
import { isBlank, type Maybe } from '@lib/values/presence';

export type PhaseRevenueItem = RecordOf<'project-phase-revenue-item'>;
export type PlanRevenueItem = RecordOf<'job-production-plan-project-phase-revenue-item'>;

/** The quantity of a project's revenue item that the plan produces. The user enters it in units, or as a share of the bid. */
export class RevenueItemForm {
  /** The typed text, without thousands commas. */
  @tracked accessor quantity = '';
  @tracked accessor model: PlanRevenueItem | undefined;
  /** The quantity when the user began to type. The model's quantity may change with a colleague's save. */
  private initialQuantity: string;

  readonly validations: Validations = validations(this, () => ({
    quantity: validates.inline(() => Number.isFinite(Number(this.quantity)) || 'Quantity must be a number'),
  }));

  constructor(
    readonly planId: string,
    readonly item: PhaseRevenueItem,
    model?: PlanRevenueItem,
  ) {
    this.model = model;
    this.setQuantity(model?.quantity);
    this.initialQuantity = this.quantity;
  }

  get revenueItemLabel(): string {
    return this.item.projectRevenueItem?.label ?? '';
  }

  /** The quantity as a fraction of the bid. It is 0 if either is missing. */
  get share(): number {
    return safeDivide(Number(this.quantity) || 0, this.item.bidQuantity);
  }

  get percentageGroup(): number {
    return roundTo(this.share, 2);
  }

  get isDirty(): boolean {
    return !this.model || Number(this.quantity) !== Number(this.initialQuantity);
  }

  /** Sets the quantity. A blank and a 0 change nothing. */
  setQuantity(value: Maybe<string | number>): void {
    if (isBlank(value) || Number(value) === 0 || Number.isNaN(value)) return;

    this.quantity = String(value).replaceAll(',', '');
  }

  /**
   * Puts back the quantity from before the typing. Otherwise, if the user typed "15" and deleted it again, the 1 would stay.
   */
  restore(quantity: string): void {
    this.quantity = quantity;
  }

  setQuantityFromPercentage(share: number): void {
    this.setQuantity(roundTo((this.item.bidQuantity ?? 0) * share, 4));
  }

  *save(): Flow {
    if (!this.isDirty || this.validations.isInvalid) return;

    const model =
      this.model ??
      this.item.use(Store).create('job-production-plan-project-phase-revenue-item', {
        jobProductionPlanId: this.planId,
        projectPhaseRevenueItemId: this.item.id,
      });

    const { quantity } = this;
    this.model = yield* saveValues(model, { quantity: quantity ? Number(quantity) : null });
    this.initialQuantity = quantity;
  }
}

export function formsOf(planId: string, planItems: readonly PlanRevenueItem[]): RevenueItemForm[] {
  return planItems.flatMap((model) =>
    model.projectPhaseRevenueItem ? new RevenueItemForm(planId, model.projectPhaseRevenueItem, model) : [],
  );
}

export interface PercentageGroup {
  share: number;
  labels: string[];
}

/** Groups the planned items by their share of the bid, with the names of each group's items. */
export function percentageGroupsOf(planItems: readonly PlanRevenueItem[]): PercentageGroup[] {
  const planned = planItems.filter(({ quantity }) => (quantity ?? 0) > 0);

  return groupRecordsBy(formsOf('', planned), {
    groupKey: 'percentageGroup',
    sortKey: 'revenueItemLabel',
  }).map((group) => ({
    share: group[0].share,
    labels: group.map(({ revenueItemLabel }) => revenueItemLabel),
  }));
}

/** Groups the items by phase. Within a phase, items with the same planned share stand together. */
export function groupedByPhase(forms: readonly RevenueItemForm[]) {
  const phases = groupRecordsBy(forms, {
    groupKey: ({ item }) => item.projectPhaseId,
    sortKey: ({ item }) => item.projectPhase?.name,
  });

  return phases.map((ofPhase) => ({
    id: ofPhase[0].item.projectPhaseId,
    name: ofPhase[0].item.projectPhase?.name ?? 'Phase',
    forms: groupRecordsBy(ofPhase, { groupKey: 'percentageGroup', sortKey: 'revenueItemLabel' }).flat(),
  }));
}
