import { tracked } from '@core/reactive/tracked';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations, type Validations } from '@core/validation/validations';
import { useViewState } from '@core/views/use-view-state';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { ClassificationSelect } from '@features/projects/classifications/classification-select';
import type { RevenueItem } from '@features/projects/estimates/estimate-parent';
import { ProjectPhaseEstimateForm } from '@features/projects/estimates/project-phase-estimate-form';
import { RevenueItemPriceEstimateForm } from '@features/projects/estimates/revenue-item-price-estimate-form';
import { type EstimateSet, ProjectFigures } from '@features/projects/figures/project-figures';
import { saveEach } from '@features/projects/figures/save-each';
import { UnitOfMeasurePicker } from '@features/record-controls/pickers/classification-pickers';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { draftOf } from '@ui/forms/draft';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid, FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { PhaseAssignment } from './phase-assignment';
import { PhaseFields } from './phase-fields';

const FIELDS = [
  'description',
  'externalDeveloperRevenueItemId',
  'developerQuantityEstimate',
  'revenueClassificationId',
  'unitOfMeasureId',
] as const;

interface Props {
  projectId: string;
  /** The revenue item to edit. If it is left out, the form adds one. */
  revenueItem?: RevenueItem;
  /** The set in which a new item gets its estimates. */
  estimateSet?: Maybe<EstimateSet>;
  /** If true, the form does not ask for a phase, because the caller puts the item in one. */
  isPhaseHidden?: boolean;
  afterSaveAction: (item: RevenueItem) => void;
  afterDestroyAction?: () => void;
  onClose: () => void;
}

class ProjectRevenueItemForm extends draftOf('project-revenue-item', FIELDS, {
  from: ({ revenueItem }: Props) => revenueItem,
}) {
  @tracked accessor isAddingToBidEstimate = false;
  @tracked accessor isAddingToPhaseBidEstimate = false;
  @tracked accessor quantityEstimate: number | null = null;

  readonly isNew = !this.props.revenueItem;
  readonly assignment = new PhaseAssignment(this.props.projectId);
  readonly price = new RevenueItemPriceEstimateForm(this.props.estimateSet?.id);

  private readonly quantity = new ProjectPhaseEstimateForm('quantity-estimate', this.props.estimateSet?.id);
  private readonly phaseQuantity = new ProjectPhaseEstimateForm(
    'quantity-estimate',
    this.props.estimateSet?.id,
  );
  /** The saved record. Kept after a refusal, so that the next try does not create a second one. */
  private item = this.props.revenueItem;

  readonly validations: Validations = validations(this, () => ({
    description: !this.revenueClassificationId && validates.presence(),
    unitOfMeasureId: validates.presence(),
    assignment: validates.inline(() => this.assignment.validations.isValid || 'The new phase needs a name'),
  }));

  *save(): Flow<RevenueItem> {
    const { projectId } = this.props;
    const item = this.item ?? this.use(Store).create('project-revenue-item', { projectId });
    this.item = yield* saveValidValues(item, this.changesTo(item));

    const hasQuantity = this.isAddingToBidEstimate || this.quantityEstimate !== null;
    this.quantity.mean = hasQuantity
      ? this.quantityEstimate || (item.developerQuantityEstimate ?? null)
      : null;

    try {
      yield* saveEach([
        () => this.quantity.save(item),
        () => this.price.save(item),
        () => this.savePhase(item),
      ]);
    } finally {
      this.use(ProjectFigures).estimatesChanged(projectId);
    }

    return item;
  }

  private *savePhase(item: RevenueItem): Flow {
    if (!this.assignment.selectedPhaseId) return;

    const phaseItem = yield* this.assignment.save(item);

    this.phaseQuantity.mean = this.isAddingToPhaseBidEstimate
      ? (item.developerQuantityEstimate ?? null)
      : null;
    yield* this.phaseQuantity.save(phaseItem);
  }
}

/** Edits a revenue item. A new one can get its estimates and a phase in the same save. */
export const RevenueItemEditor = observer(function RevenueItemEditor(props: Props) {
  const { projectId, revenueItem } = props;
  const figures = useService(ProjectFigures);
  // The estimate set at opening. The form belongs to it, even if the page shows another one meanwhile.
  const [estimateSet] = useState(props.estimateSet);
  const draft = useViewState(ProjectRevenueItemForm, { ...props, estimateSet });

  const form = useForm({
    model: draft,
    submit: () => draft.save(),
    afterSubmit: (_, saved) => props.afterSaveAction(saved),
    relationLabels: { assignment: 'Phase' },
  });

  return (
    <FormDialog
      form={form}
      title={revenueItem ? 'Edit Revenue Item' : 'New Revenue Item'}
      size="lg"
      onClose={props.onClose}
      deletion={
        revenueItem && (
          <DeleteBtn
            model={revenueItem}
            label="Delete"
            size="base"
            afterDestroy={() => {
              figures.estimatesChanged(projectId);
              props.afterDestroyAction?.();
            }}
          />
        )
      }
    >
      <FormGrid>
        <TextInput {...form.field('description')} takesFocus className="col-span-full" />
        <TextInput {...form.field('externalDeveloperRevenueItemId', { label: "Developer's item number" })} />
        <ClassificationSelect
          {...form.field('revenueClassificationId', { label: 'Classification' })}
          modelName="project-revenue-classification"
          isClearable
        />
        <NumberInput {...form.field('developerQuantityEstimate', { label: "Developer's quantity" })} />
        <UnitOfMeasurePicker {...form.field('unitOfMeasureId', { label: 'Unit' })} />
      </FormGrid>

      {!revenueItem && estimateSet && (
        <FormSection title={joinPresent(['Estimates in', estimateSet.name])} columns={2}>
          <NumberInput {...form.field('quantityEstimate', { label: 'Quantity' })} />
          <NumberInput
            {...form.fieldOf(draft.price, 'pricePerUnitExplicit', { label: 'Price per unit' })}
            prefix="$"
          />
          <Checkbox
            {...form.field('isAddingToBidEstimate', { label: "Without a quantity, use the developer's" })}
            className="col-span-full"
          />
        </FormSection>
      )}

      {!revenueItem && !props.isPhaseHidden && (
        <FormGrid>
          <PhaseFields form={form} projectId={projectId} assignment={draft.assignment} picksOnlyPhase />
          {estimateSet && draft.assignment.selectedPhaseId && (
            <Checkbox
              {...form.field('isAddingToPhaseBidEstimate', {
                label: "Estimate the developer's whole quantity in this phase",
              })}
              className="col-span-full"
            />
          )}
        </FormGrid>
      )}
    </FormDialog>
  );
});
