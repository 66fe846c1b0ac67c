import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { roundTo } from '@lib/numbers/arithmetic';
import { toNumber } from '@lib/numbers/parse-number';
import { isEmptyObject } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';
import { ProjectPhaseCostItemQuantityEstimate } from '@records/project-estimates/project-phase-cost-item-quantity-estimate';
import { ProjectPhaseRevenueItem } from '@records/project-items/project-phase-revenue-item';
import { ProjectRevenueItem } from '@records/project-items/project-revenue-item';
import { Changes } from '@ui/forms/changes';
import type { EstimateKind, EstimateParent } from './estimate-parent';
import { estimateInEffect } from './get-estimate';

type EstimateRecord = RecordOf<
  | `project-${'revenue-item' | 'phase-revenue-item' | 'phase-cost-item'}-quantity-estimate`
  | 'project-phase-cost-item-price-estimate'
>;

/**
 * The form of one estimated quantity or cost in one estimate set. For the price of a revenue item, use
 * `RevenueItemPriceEstimateForm`.
 */
export class ProjectPhaseEstimateForm {
  @tracked accessor model: EstimateRecord | undefined;
  /** For a cost item: the revenue item's quantity for which `mean` was estimated. */
  @tracked accessor revenueItemQuantityBasis: number | null = null;
  /** For a cost item: 3 if each hour produces 3 tons. While there is a rate, `mean` is calculated from it and the basis. */
  @tracked accessor productionRate: number | null = null;

  @tracked private accessor enteredMean: number | null = null;

  private readonly changes = Changes.of(this, ['mean', 'revenueItemQuantityBasis']);

  /** The estimates of an existing `parent` must be loaded. */
  constructor(
    readonly kind: EstimateKind,
    private readonly projectEstimateSetId: Maybe<string>,
    private readonly parent?: EstimateParent,
  ) {
    this.model =
      parent && this.estimatesOf(parent).find((each) => each.projectEstimateSetId === projectEstimateSetId);
    this.mean = this.savedMean;
    this.revenueItemQuantityBasis = this.savedBasis;
    this.changes.settle();
  }

  get mean(): number | null {
    const { productionRate: rate, revenueItemQuantityBasis: basis } = this;

    return rate && basis ? roundTo(basis / rate, 2) : this.enteredMean;
  }

  set mean(mean: number | null) {
    this.enteredMean = mean;
    this.productionRate = null;
  }

  /** The quantity to scale, and its basis. While the quantity is blank, these are the backup set's. */
  get scalable(): { mean: number | null; basis: number | null } {
    const backup = this.mean === null ? this.backupEstimate : undefined;

    return backup?.revenueItemQuantityBasis
      ? { mean: toNumber(backup.estimate?.mean), basis: backup.revenueItemQuantityBasis }
      : { mean: this.mean, basis: this.revenueItemQuantityBasis };
  }

  /** Changes the quantity in proportion to the revenue item's new quantity. */
  applyQuantityFromBasis(newBasis: Maybe<number>): void {
    if (!newBasis) return;

    const { mean, basis } = this.scalable;
    if (mean !== null && basis) this.mean = roundTo((mean * newBasis) / basis, 2);
    this.revenueItemQuantityBasis = newBasis;
  }

  /**
   * Works out the quantity from a production rate. For example, 1,000 tons at 3 tons an hour take 333.33 hours. If the user clears
   * the rate, the quantity is what it was before.
   */
  updateViaUnitsPerQuantity(rate: number | null, basisInEffect: Maybe<number>): void {
    this.productionRate = rate;
    if (rate) this.revenueItemQuantityBasis ??= basisInEffect ?? null;
  }

  /** Saves the estimate. If the user has emptied the number, this deletes it. */
  *save(parent: EstimateParent): Flow {
    if (this.mean === null) return yield* this.destroy();

    const { mean, ...basis } = this.changes.to(this.model);
    if (mean === undefined && isEmptyObject(basis)) return;

    const model = this.model ?? this.create(parent);
    const values = mean === undefined ? {} : { estimate: { ...model.estimate, mean } };

    this.model =
      model instanceof ProjectPhaseCostItemQuantityEstimate
        ? yield* saveValues(model, { ...values, ...basis })
        : yield* saveValues(model, values);
    this.changes.settle();
  }

  *destroy(): Flow {
    if (this.model) yield* this.model.destroyRecord();
    this.model = undefined;
  }

  /** Call this after the estimate has been deleted. */
  clear(): void {
    this.model = undefined;
    this.mean = null;
    this.revenueItemQuantityBasis = null;
  }

  private get savedMean(): number | null {
    return toNumber(this.model?.estimate?.mean);
  }

  private get savedBasis(): number | null {
    return this.model instanceof ProjectPhaseCostItemQuantityEstimate
      ? (this.model.revenueItemQuantityBasis ?? null)
      : null;
  }

  private get backupEstimate(): ProjectPhaseCostItemQuantityEstimate | undefined {
    const { parent, projectEstimateSetId } = this;
    const set = parent?.use(Store).peek('project-estimate-set', projectEstimateSetId);
    const estimate = parent && estimateInEffect(this.estimatesOf(parent), set?.backupEstimateSet);

    return estimate instanceof ProjectPhaseCostItemQuantityEstimate ? estimate : undefined;
  }

  private estimatesOf(parent: EstimateParent): readonly EstimateRecord[] {
    const store = parent.use(Store);
    const { id } = parent;

    if (parent instanceof ProjectRevenueItem)
      return store
        .peekAll('project-revenue-item-quantity-estimate')
        .filter((each) => each.projectRevenueItemId === id);

    if (parent instanceof ProjectPhaseRevenueItem)
      return store
        .peekAll('project-phase-revenue-item-quantity-estimate')
        .filter((each) => each.projectPhaseRevenueItemId === id);

    return store
      .peekAll(`project-phase-cost-item-${this.kind}`)
      .filter((each) => each.projectPhaseCostItemId === id);
  }

  private create(parent: EstimateParent): EstimateRecord {
    const store = parent.use(Store);
    const { projectEstimateSetId } = this;

    if (parent instanceof ProjectRevenueItem)
      return store.create('project-revenue-item-quantity-estimate', {
        projectEstimateSetId,
        projectRevenueItem: parent,
      });

    if (parent instanceof ProjectPhaseRevenueItem)
      return store.create('project-phase-revenue-item-quantity-estimate', {
        projectEstimateSetId,
        projectPhaseRevenueItem: parent,
      });

    return store.create(`project-phase-cost-item-${this.kind}`, {
      projectEstimateSetId,
      projectPhaseCostItem: parent,
    });
  }
}
