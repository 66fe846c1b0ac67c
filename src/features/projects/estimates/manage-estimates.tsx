import type { RecordName } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { type EstimateSet, ProjectFigures } from '@features/projects/figures/project-figures';
import { saveEach } from '@features/projects/figures/save-each';
import type { Maybe } from '@lib/values/presence';
import { ProjectRevenueItem } from '@records/project-items/project-revenue-item';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { Loaded } from '@ui/states/loaded';
import { LoadedItems } from '@ui/states/loaded-items';
import { untracked } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { EstimateKind, EstimateParent } from './estimate-parent';
import { type EstimateForm, EstimateSetRow } from './estimate-set-row';
import { ProjectPhaseEstimateForm } from './project-phase-estimate-form';
import { RevenueItemPriceEstimateForm } from './revenue-item-price-estimate-form';

interface Props {
  projectId: string;
  parent: EstimateParent;
  /** The item's name. */
  description: Maybe<string>;
  relationshipNames: readonly EstimateKind[];
  /** Called after a save, too. */
  onClose: () => void;
}

class EstimateRows extends ViewState<Props> {
  readonly sets = this.use(ProjectFigures).estimateSetsOf(this.props.projectId);

  readonly estimates = computedTask(
    this,
    () => this.props.parent.id,
    function* (id): Flow<true> {
      const { modelName } = this.props.parent;

      for (const kind of this.props.relationshipNames)
        yield* this.use(QueryAll).perform(`${modelName}-${kind}` as RecordName, {
          filter: { [modelName]: id },
          include: `${modelName},project-estimate-set,created-by`,
        });

      return true;
    },
  );

  /** The forms of each set. Kept when the sets reload, so that nothing typed is lost. */
  private readonly rows = new Map<EstimateSet, readonly EstimateForm[]>();

  readonly validations: Validations = validations(this, () => ({ shownForms: validates.hasMany() }));

  get shownForms(): EstimateForm[] {
    const sets = this.estimates.value && this.sets.value;

    return (sets ?? []).flatMap((set) => this.formsOf(set));
  }

  formsOf(set: EstimateSet): readonly EstimateForm[] {
    const forms = this.rows.get(set) ?? untracked(() => this.createForms(set));
    this.rows.set(set, forms);

    return forms;
  }

  *save(): Flow {
    const { parent, projectId } = this.props;

    try {
      yield* saveEach([...this.rows.values()].flat().map((form) => () => form.save(parent)));
    } finally {
      this.use(ProjectFigures).estimatesChanged(projectId);
    }
  }

  private createForms(set: EstimateSet): EstimateForm[] {
    const { parent, relationshipNames } = this.props;

    return relationshipNames.map((kind) =>
      kind === 'price-estimate' && parent instanceof ProjectRevenueItem
        ? new RevenueItemPriceEstimateForm(set.id, parent)
        : new ProjectPhaseEstimateForm(kind, set.id, parent),
    );
  }
}

/** Edits an item's estimates in all sets of the project, and saves them together. */
export const ManageEstimates = observer(function ManageEstimates(props: Props) {
  const state = useViewState(EstimateRows, props);
  const form = useForm({
    model: state,
    afterSubmit: props.onClose,
    relationLabels: { shownForms: 'Estimates' },
  });

  return (
    <FormDialog
      form={form}
      submitLabel="Save"
      title="Manage Estimates"
      description={props.description}
      size="lg"
      onClose={props.onClose}
    >
      <Loaded from={state.estimates} isInset={false}>
        {() => (
          <LoadedItems
            from={state.sets}
            isInset={false}
            empty={{ title: 'The project has no estimate sets' }}
          >
            {(sets) => (
              <div className="grid grid-cols-1 gap-4">
                {sets.map((set) => (
                  <EstimateSetRow
                    key={set.id}
                    form={form}
                    parent={props.parent}
                    estimateSet={set}
                    forms={state.formsOf(set)}
                  />
                ))}
              </div>
            )}
          </LoadedItems>
        )}
      </Loaded>
    </FormDialog>
  );
});
