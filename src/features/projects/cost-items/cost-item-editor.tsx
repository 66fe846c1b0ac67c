import { tracked } from '@core/reactive/tracked';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations, type Validations } from '@core/validation/validations';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { Store } from '@data/store/store';
import type { Classification } from '@features/projects/classifications/classification-options-loader';
import { ClassificationSelect } from '@features/projects/classifications/classification-select';
import {
  type CostItem,
  getEffectiveEstimateFor,
  type PhaseRevenueItem,
} from '@features/projects/estimates/estimate-parent';
import { QuantityBasis } from '@features/projects/estimates/estimate-set-row';
import { type EstimateSet, ProjectFigures } from '@features/projects/figures/project-figures';
import { saveEach } from '@features/projects/figures/save-each';
import { UnitOfMeasurePicker } from '@features/record-controls/pickers/classification-pickers';
import { CostCodesSelect } from '@features/record-controls/pickers/cost-codes-select';
import { without } from '@lib/lists/membership';
import { joinPresent } from '@lib/text/join';
import { containsText } from '@lib/text/search';
import type { Maybe } from '@lib/values/presence';
import { rootOf } from '@records/project-items/lineage';
import { ProjectCostClassification } from '@records/project-items/project-cost-classification';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import type { FormController } from '@ui/forms/form-controller';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { ProjectPhaseCostItemForm } from './project-phase-cost-item-form';

const MIN_SEARCH_LENGTH = 3;

interface Props {
  projectId: string;
  item: PhaseRevenueItem;
  estimateSet: Maybe<EstimateSet>;
  /** The cost item to edit. Without one, the dialog adds any number. */
  costItem?: CostItem;
  /** Called after a save, too. */
  onClose: () => void;
}

class CostItemRows extends ViewState<Props> {
  @tracked accessor rows: readonly ProjectPhaseCostItemForm[] = [this.rowFor(this.props.costItem)];

  readonly validations: Validations = validations(this, () => ({
    rows: [
      validates.inline(() => this.rows.some((row) => !row.isFormInDefaultState) || 'Fill in a cost item'),
      validates.inline(
        () => this.rows.every((row) => row.validations.isValid) || 'A cost item is not complete',
      ),
    ],
  }));

  readonly addRow = (): void => {
    const row = this.rowFor();

    row.projectCostClassificationParentId = this.rows.at(-1)?.projectCostClassificationParentId;
    this.rows = [...this.rows, row];
  };

  *save(): Flow {
    const { branchId } = this.use(NavHierarchy);

    try {
      yield* saveEach(this.rows.map((row) => () => row.save(branchId)));
    } finally {
      this.use(ProjectFigures).estimatesChanged(this.props.projectId);
    }
  }

  private rowFor(costItem?: CostItem): ProjectPhaseCostItemForm {
    return new ProjectPhaseCostItemForm(this.props.item, this.props.estimateSet?.id, costItem);
  }
}

/**
 * Returns true if the list offers the classification. There are thousands, so it offers only those without a parent at first.
 * After a few letters, it also finds the others, by their name or their root's.
 */
function filterCostClassifications(classification: Classification, text: string): boolean {
  if (text.length < MIN_SEARCH_LENGTH || !(classification instanceof ProjectCostClassification))
    return !classification.parentId;

  const { name, externalBrokerProjectCostClassificationId: externalId } = classification;
  return [name, externalId, rootOf(classification)?.name].some((each) => containsText(each, text));
}

export const CostItemEditor = observer(function CostItemEditor({ estimateSet: shownSet, ...rest }: Props) {
  // The estimate set at opening. The rows belong to it, even if the page shows another one meanwhile.
  const [estimateSet] = useState(shownSet);
  const props = { ...rest, estimateSet };
  const state = useViewState(CostItemRows, props);
  const form = useForm({
    model: state,
    isNew: !props.costItem,
    afterSubmit: props.onClose,
    relationLabels: { rows: 'Cost items' },
  });
  const { costItem, item } = props;

  return (
    <FormDialog
      form={form}
      title={costItem ? 'Edit Cost Item' : 'Add Cost Items'}
      description={joinPresent(
        [item.projectRevenueItem?.label, estimateSet?.name && `estimates in ${estimateSet.name}`],
        ' · ',
      )}
      size="lg"
      onClose={props.onClose}
    >
      {state.rows.map((row, index) => (
        <fieldset
          key={row.key}
          aria-label={`Cost item ${index + 1}`}
          className={cn('min-w-0', index > 0 && 'border-t pt-4')}
        >
          <CostItemFields {...props} {...{ form, row }} />
          {index > 0 && row.isNew && (
            <Btn
              variant="ghost"
              size="sm"
              icon="trash-alt"
              className="mt-2"
              onClick={() => (state.rows = without(state.rows, row))}
            >
              Remove
            </Btn>
          )}
        </fieldset>
      ))}

      {!costItem && (
        <Btn icon="plus" className="justify-self-start" isDisabled={form.isSubmitting} onClick={state.addRow}>
          Add Another
        </Btn>
      )}
    </FormDialog>
  );
});

const CostItemFields = observer(function CostItemFields(
  props: Props & { form: FormController<CostItemRows>; row: ProjectPhaseCostItemForm },
) {
  const { form, row, projectId, item, estimateSet } = props;
  const unit = useService(Store).peek('unit-of-measure', row.unitOfMeasureId);
  const { projectCostClassificationName: newName, projectCostClassificationParentId: parentId } = row;

  return (
    <FormGrid>
      <ClassificationSelect
        {...form.fieldOf(row, 'projectCostClassificationParentId', { label: 'Cost group' })}
        modelName="project-cost-classification"
        isUltimateProjectCostClassification
        blankLabel="Any"
        isClearable
      />
      <ClassificationSelect
        {...form.fieldOf(row, 'projectCostClassificationId', { label: 'Cost classification' })}
        modelName="project-cost-classification"
        parentId={parentId}
        matches={parentId ? undefined : filterCostClassifications}
        blankLabel={newName ? `${newName} (new)` : 'Search or add'}
        onChange={row.setClassification}
        onCreate={row.nameNewClassification}
      />
      <ClassificationSelect
        {...form.fieldOf(row, 'projectResourceClassificationId', { label: 'Resource' })}
        modelName="project-resource-classification"
        isClearable
      />
      <UnitOfMeasurePicker {...form.fieldOf(row, 'unitOfMeasureId', { label: 'Unit' })} />
      <CostCodesSelect
        {...form.fieldOf(row, 'costCodeId', { label: 'Cost code' })}
        projectId={projectId}
        isClearable
      />
      <Checkbox
        {...form.fieldOf(row, 'isRevenueQuantityDriver', { label: 'Drives the revenue quantity' })}
        className="self-end"
      />

      {estimateSet && (
        <>
          <NumberInput
            {...form.fieldOf(row.priceEstimateForm, 'mean', { label: 'Cost per unit' })}
            prefix="$"
            placeholder="0.0"
          />
          <NumberInput
            {...form.fieldOf(row.quantityEstimateForm, 'mean', { label: 'Quantity' })}
            placeholder={joinPresent(['0.0', unit?.abbrLabel], ' ')}
          />
          <QuantityBasis
            form={form}
            estimate={row.quantityEstimateForm}
            inEffect={getEffectiveEstimateFor(item, 'quantity-estimate', estimateSet)}
          />
        </>
      )}
    </FormGrid>
  );
});
