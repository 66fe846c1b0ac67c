import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations, type Validations } from '@core/validation/validations';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import type { PhaseRevenueItem, RevenueItem } from '@features/projects/estimates/estimate-parent';
import { ProjectPhaseEstimateForm } from '@features/projects/estimates/project-phase-estimate-form';
import { type EstimateSet, ProjectFigures } from '@features/projects/figures/project-figures';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { followUp } from '@ui/forms/follow-up';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { PhaseAssignment } from './phase-assignment';
import { PhaseFields, QuantityStrategySelect } from './phase-fields';

interface Props {
  projectId: string;
  projectRevenueItem: RevenueItem;
  /** The part of the quantity that no phase has yet. */
  unallocatedQuantity: number;
  selectedEstimateSet: Maybe<EstimateSet>;
  /** Called after a save, too. */
  onClose: () => void;
}

class PhaseAdder extends ViewState<Props> {
  @tracked accessor quantityEstimate: number | null =
    this.props.unallocatedQuantity > 0 ? this.props.unallocatedQuantity : null;

  readonly assignment = new PhaseAssignment(this.props.projectId);
  private readonly estimate = new ProjectPhaseEstimateForm(
    'quantity-estimate',
    this.props.selectedEstimateSet?.id,
  );

  readonly validations: Validations = validations(this, () => ({
    assignment: validates.inline(
      () =>
        (!!this.assignment.selectedPhaseId && this.assignment.validations.isValid) ||
        'Choose a phase, or name a new one',
    ),
  }));

  *save(): Flow {
    const phaseItem = yield* this.assignment.save(this.props.projectRevenueItem);

    try {
      if (this.props.selectedEstimateSet) yield* this.saveEstimate(phaseItem);
    } finally {
      this.use(ProjectFigures).estimatesChanged(this.props.projectId);
    }
  }

  private *saveEstimate(phaseItem: PhaseRevenueItem): Flow {
    this.estimate.mean = this.quantityEstimate === null ? null : Math.abs(this.quantityEstimate);
    yield* this.estimate.save(phaseItem);
    if (!this.estimate.model) return;

    yield* followUp(this, () =>
      this.use(QueryAll).perform('project-phase-revenue-item-quantity-estimate', {
        filter: { project_phase_revenue_item: phaseItem.id },
        include: 'project-phase-revenue-item,project-estimate-set,created-by',
      }),
    );
  }
}

/** Puts a part of a revenue item in another phase. */
export const RevenueItemPhaseAdder = observer(function RevenueItemPhaseAdder(props: Props) {
  const { projectId, projectRevenueItem, onClose } = props;
  // The estimate set at opening. The form belongs to it, even if the page shows another one meanwhile.
  const [selectedEstimateSet] = useState(props.selectedEstimateSet);
  const adder = useViewState(PhaseAdder, { ...props, selectedEstimateSet });
  const form = useForm({
    model: adder,
    isNew: true,
    afterSubmit: onClose,
    relationLabels: { assignment: 'Phase' },
  });
  const { assignment } = adder;

  return (
    <FormDialog form={form} title="Add to a Phase" description={projectRevenueItem.label} onClose={onClose}>
      <PhaseFields
        {...{ form, projectId, assignment }}
        takenIds={projectRevenueItem.projectPhaseRevenueItems.map(({ projectPhaseId }) => projectPhaseId)}
      />
      {selectedEstimateSet && (
        <NumberInput
          {...form.field('quantityEstimate', {
            label: joinPresent(['Quantity in', selectedEstimateSet.name]),
          })}
          suffix={projectRevenueItem.unitOfMeasure?.abbrLabel}
        />
      )}
      <QuantityStrategySelect {...form.fieldOf(assignment, 'quantityStrategy')} />
      <TextArea {...form.fieldOf(assignment, 'note')} />
    </FormDialog>
  );
});
