import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations, type Validations } from '@core/validation/validations';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { QueryAll } from '@data/loading/query-all';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { PhaseRevenueItem } from '@features/projects/estimates/estimate-parent';
import { ProjectFigures } from '@features/projects/figures/project-figures';
import { countOf } from '@lib/text/pluralize';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { draftOf } from '@ui/forms/draft';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { TextArea } from '@ui/inputs/text-area';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { Phase } from '../project-phases';
import { heldRevenueItemsOf, loadRevenueItems, WITH_PHASES } from '../project-revenue-items';
import { QuantityStrategySelect } from './phase-fields';
import { RevenueItemEditor } from './revenue-item-editor';

const ADD = 'add';

interface Props {
  projectId: string;
  phase: Phase;
  /** The item to edit. If it is left out, the form adds one. */
  item?: PhaseRevenueItem;
  /** Called after a save or a deletion, too. */
  onClose: () => void;
}

class ProjectPhaseRevenueItemForm extends draftOf(
  'project-phase-revenue-item',
  ['projectRevenueItemId', 'quantityStrategy', 'note'],
  {
    from: ({ item }: Props) => item,
  },
) {
  readonly isNew = !this.props.item;
  readonly validations: Validations = validations(this, () => ({
    projectRevenueItemId: validates.presence(),
  }));

  *save(): Flow {
    const item =
      this.props.item ??
      this.use(Store).create('project-phase-revenue-item', { projectPhase: this.props.phase });

    yield* saveValidValues(item, this.changesTo(item));
    // Not after the submit: if the share now belongs to another revenue item, this form is gone from that item's page.
    this.use(ProjectFigures).estimatesChanged(this.props.projectId);
  }
}

/** Puts one of the project's revenue items in a phase, or edits how much of it the phase has. */
export const PhaseRevenueItemEditor = observer(function PhaseRevenueItemEditor(props: Props) {
  const { projectId, phase, item, onClose } = props;
  const store = useService(Store);
  const queryAll = useService(QueryAll);
  const figures = useService(ProjectFigures);
  const [isCreating, setIsCreating] = useState(false);

  // Loads the items' phases, too, because a colleague may have put an item in this phase since the page was opened.
  const load = useComputedTask(projectId, (project) => loadRevenueItems(queryAll, project, WITH_PHASES));

  function finish() {
    figures.estimatesChanged(projectId);
    onClose();
  }

  const draft = useViewState(ProjectPhaseRevenueItemForm, props);
  const form = useForm({ model: draft, afterSubmit: onClose });
  const field = form.field('projectRevenueItemId', { label: 'Revenue item' });

  const costCount = item?.projectPhaseCostItems.length ?? 0;
  const takenIds = phase.projectPhaseRevenueItems
    .filter((each) => each !== item && !each.isNew)
    .map((each) => each.projectRevenueItemId);
  const offered = heldRevenueItemsOf(store, projectId).filter(({ id }) => !takenIds.includes(id));

  return (
    <FormDialog
      form={form}
      title={item ? 'Edit Phase Revenue Item' : 'Add Revenue Item'}
      description={phase.name}
      onClose={onClose}
      deletion={
        item && (
          <DeleteBtn
            model={item}
            label="Remove from Phase"
            confirmationLabel={costCount > 0 ? `Remove with ${countOf(costCount, 'cost item')}` : undefined}
            size="base"
            afterDestroy={finish}
          />
        )
      }
    >
      <Select<string>
        {...field}
        {...loadingProps(load)}
        options={[...idOptions(offered, 'label'), { value: ADD, label: 'New revenue item…' }]}
        onChange={(id) => (id === ADD ? setIsCreating(true) : field.onChange(id))}
      />
      <QuantityStrategySelect {...form.field('quantityStrategy')} />
      <TextArea {...form.field('note')} />

      {isCreating && (
        <RevenueItemEditor
          projectId={projectId}
          isPhaseHidden
          afterSaveAction={({ id }) => {
            field.onChange(id);
            setIsCreating(false);
          }}
          onClose={() => setIsCreating(false)}
        />
      )}
    </FormDialog>
  );
});
