import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { settled } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { validations, type Validations } from '@core/validation/validations';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { CostItem, PhaseRevenueItem } from '@features/projects/estimates/estimate-parent';
import { ProjectPhaseEstimateForm } from '@features/projects/estimates/project-phase-estimate-form';
import { saveEach } from '@features/projects/figures/save-each';
import { randomId } from '@lib/text/random-id';
import { isEmptyObject } from '@lib/values/objects';
import { isBlank, type Maybe } from '@lib/values/presence';
import { Changes } from '@ui/forms/changes';

const SAVE_INCLUDES = [
  'project-phase-revenue-item',
  'project-cost-classification',
  'project-resource-classification',
  'unit-of-measure',
  'cost-code',
  'price-estimates',
  'quantity-estimates',
  'project-phase-cost-item-actuals',
  'project-resource-classification.parent',
].join(',');

/** The form of a cost item, with its price and quantity in one estimate set. It can also create the item's classification. */
export class ProjectPhaseCostItemForm {
  @tracked accessor projectCostClassificationId: Maybe<string>;
  /** The name of a new classification. Saving creates it. */
  @tracked accessor projectCostClassificationName = '';
  @tracked accessor projectCostClassificationParentId: Maybe<string>;
  @tracked accessor projectResourceClassificationId: Maybe<string>;
  @tracked accessor unitOfMeasureId: Maybe<string>;
  @tracked accessor costCodeId: Maybe<string>;
  @tracked accessor isRevenueQuantityDriver = false;

  readonly key = randomId();
  readonly priceEstimateForm: ProjectPhaseEstimateForm;
  readonly quantityEstimateForm: ProjectPhaseEstimateForm;
  private readonly changes = Changes.of(this, [
    'projectCostClassificationId',
    'projectResourceClassificationId',
    'unitOfMeasureId',
    'costCodeId',
    'isRevenueQuantityDriver',
  ]);

  readonly validations: Validations = validations(this, () => ({
    unitOfMeasureId: validates.inline(
      () => this.isFormInDefaultState || !!this.unitOfMeasureId || 'Required',
    ),
    projectCostClassificationId: validates.inline(
      () => this.isFormInDefaultState || this.isClassified || 'Required',
    ),
  }));

  constructor(
    private readonly phaseItem: PhaseRevenueItem,
    selectedEstimateSetId: Maybe<string>,
    private costItem?: CostItem,
  ) {
    this.projectCostClassificationId = costItem?.projectCostClassificationId;
    this.projectCostClassificationParentId = costItem?.projectCostClassification?.parentId;
    this.projectResourceClassificationId = costItem?.projectResourceClassificationId;
    this.unitOfMeasureId = costItem?.unitOfMeasureId;
    this.costCodeId = costItem?.costCodeId;
    this.isRevenueQuantityDriver = costItem?.isRevenueQuantityDriver ?? false;

    this.priceEstimateForm = new ProjectPhaseEstimateForm('price-estimate', selectedEstimateSetId, costItem);
    this.quantityEstimateForm = new ProjectPhaseEstimateForm(
      'quantity-estimate',
      selectedEstimateSetId,
      costItem,
    );
    this.changes.settle();
  }

  get isNew(): boolean {
    return !this.costItem;
  }

  /** True for a new row that is still empty. */
  get isFormInDefaultState(): boolean {
    const entries = [
      this.projectResourceClassificationId,
      this.unitOfMeasureId,
      this.costCodeId,
      this.priceEstimateForm.mean,
      this.quantityEstimateForm.mean,
    ];

    return this.isNew && !this.isClassified && entries.every(isBlank);
  }

  /**
   * Chooses a classification. Its defaults replace blank values, and the defaults of the classification that was chosen before.
   */
  readonly setClassification = (id: string): void => {
    const former = this.store.peek('project-cost-classification', this.projectCostClassificationId);
    const chosen = this.store.peek('project-cost-classification', id);
    const defaultFor = (
      value: Maybe<string>,
      name: 'defaultUnitOfMeasureId' | 'defaultProjectResourceClassificationId',
    ) => (!value || value === former?.[name] ? chosen?.[name] || value : value);

    this.projectCostClassificationId = id;
    this.projectCostClassificationName = '';
    this.unitOfMeasureId = defaultFor(this.unitOfMeasureId, 'defaultUnitOfMeasureId');
    this.projectResourceClassificationId = defaultFor(
      this.projectResourceClassificationId,
      'defaultProjectResourceClassificationId',
    );
  };

  readonly nameNewClassification = (name: string): void => {
    this.projectCostClassificationId = null;
    this.projectCostClassificationName = name.trim();
  };

  /** Saves the cost item. If it needs a new classification without a parent, that belongs to the branch `brokerId`. */
  *save(brokerId: Maybe<string>): Flow {
    if (this.isFormInDefaultState) return;
    if (!this.projectCostClassificationId) yield* this.createClassification(brokerId);

    const item =
      this.costItem ??
      this.store.create('project-phase-cost-item', { projectPhaseRevenueItem: this.phaseItem });

    const changes = this.changes.to(item);
    if (!isEmptyObject(changes)) {
      this.costItem = yield* saveValues(item, changes, { include: SAVE_INCLUDES });
      this.changes.settle();
    }

    yield* saveEach([() => this.priceEstimateForm.save(item), () => this.quantityEstimateForm.save(item)]);
  }

  /** Deletes the estimates and then the cost item. If the server refuses to delete the cost item, it gets its estimates back. */
  *destroy(): Flow {
    const { costItem, priceEstimateForm: price, quantityEstimateForm: quantity } = this;
    yield* price.destroy();
    yield* quantity.destroy();
    if (!costItem) return;

    try {
      yield* costItem.destroyRecord();
    } catch (failure) {
      const restore = () => saveEach([() => price.save(costItem), () => quantity.save(costItem)]);
      yield* settled(spawn(this.store, restore));
      throw failure;
    }
  }

  private get store(): Store {
    return this.phaseItem.use(Store);
  }

  private get isClassified(): boolean {
    return !!this.projectCostClassificationId || !!this.projectCostClassificationName;
  }

  private *createClassification(brokerId: Maybe<string>): Flow {
    const parent = this.store.peek('project-cost-classification', this.projectCostClassificationParentId);

    const created = yield* saveValues(this.store.create('project-cost-classification'), {
      name: this.projectCostClassificationName,
      parent,
      brokerId: parent ? parent.brokerId : brokerId,
      defaultUnitOfMeasureId: this.unitOfMeasureId,
      defaultProjectResourceClassificationId: this.projectResourceClassificationId,
    });

    this.setClassification(created.id);
  }
}
