import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations, type Validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { saveEach } from '@features/projects/figures/save-each';
import { randomId } from '@lib/text/random-id';
import type { Maybe } from '@lib/values/presence';
import { ProjectCostClassification } from '@records/project-items/project-cost-classification';
import { ProjectRevenueClassification } from '@records/project-items/project-revenue-classification';
import { Changes } from '@ui/forms/changes';
import type { Classification, ClassificationType } from '../classification-options-loader';

export interface ClassificationDraftProps {
  modelName: ClassificationType;
  /** The branch of a new classification. Blank if all branches share it. */
  brokerId: Maybe<string>;
  /** The parent of a new classification. */
  parent?: Classification;
  /** The classification to edit. If it is left out, the form adds one. */
  classification?: Classification;
}

interface Place {
  brokerId?: string | null;
  parentId?: string | null;
}

/** A new classification beneath the one that the form edits. */
class SubClassification {
  @tracked accessor name = '';
  readonly key = randomId();
  isSaved = false;
}

/** Edits a classification, and adds others beneath it in the same save. */
export class ClassificationDraft extends ViewState<ClassificationDraftProps> {
  private classification = this.props.classification;

  @tracked accessor name = this.classification?.name ?? '';
  @tracked accessor externalBrokerClassificationId: string | null = null;
  @tracked accessor defaultProjectResourceClassificationId: string | null = null;
  @tracked accessor defaultUnitOfMeasureId: string | null = null;
  @tracked accessor children: readonly SubClassification[] = [];

  readonly isNew = !this.props.classification;
  readonly validations: Validations = validations(this, () => ({ name: validates.presence() }));

  private readonly changes = Changes.of(this, [
    'name',
    'externalBrokerClassificationId',
    'defaultProjectResourceClassificationId',
    'defaultUnitOfMeasureId',
  ]);

  override setUp(): void {
    const { classification } = this;

    if (classification instanceof ProjectCostClassification) {
      this.externalBrokerClassificationId = classification.externalBrokerProjectCostClassificationId ?? null;
      this.defaultProjectResourceClassificationId = classification.defaultProjectResourceClassificationId;
      this.defaultUnitOfMeasureId = classification.defaultUnitOfMeasureId;
    }
    if (classification instanceof ProjectRevenueClassification)
      this.externalBrokerClassificationId =
        classification.externalBrokerProjectRevenueClassificationId ?? null;
    this.changes.settle();
  }

  readonly addSubClassification = (): void => {
    this.children = [...this.children, new SubClassification()];
  };

  *save(): Flow {
    const { brokerId, parent } = this.props;

    this.classification = yield* this.write(
      this.classification,
      this.isNew ? { brokerId: brokerId || null, parentId: parent?.id ?? null } : {},
    );
    const { classification } = this;

    yield* saveEach(
      this.children
        .filter(({ name, isSaved }) => name && !isSaved)
        .map((child) => () => this.addBeneath(classification, child)),
    );
  }

  private *addBeneath(parent: Classification, child: SubClassification): Flow {
    const values = { name: child.name, brokerId: parent.brokerId, parentId: parent.id };

    yield* saveValues(this.use(Store).create(this.props.modelName), values);
    child.isSaved = true;
  }

  private *write(classification: Classification | undefined, place: Place): Flow<Classification> {
    const store = this.use(Store);
    const { modelName } = this.props;
    const { name, externalBrokerClassificationId: externalId, ...defaults } = this.changes.to(classification);
    const values = { ...place, ...(name !== undefined && { name }) };

    if (modelName === 'project-cost-classification')
      return yield* saveValues(
        classification instanceof ProjectCostClassification ? classification : store.create(modelName),
        {
          ...values,
          ...(externalId !== undefined && { externalBrokerProjectCostClassificationId: externalId }),
          ...defaults,
        },
      );

    if (modelName === 'project-revenue-classification')
      return yield* saveValues(
        classification instanceof ProjectRevenueClassification ? classification : store.create(modelName),
        {
          ...values,
          ...(externalId !== undefined && { externalBrokerProjectRevenueClassificationId: externalId }),
        },
      );

    return yield* saveValues(classification ?? store.create(modelName), values);
  }
}
