import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations, type Validations } from '@core/validation/validations';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { type EstimateSet, ProjectFigures } from '@features/projects/figures/project-figures';
import { draftOf } from '@ui/forms/draft';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import type { InputProps } from '@ui/inputs/input-props';
import { TextInput } from '@ui/inputs/text-input';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

const INCLUDES = [
  'project',
  'backup-estimate-set',
  'project-phase-cost-item-price-estimates',
  'project-phase-cost-item-quantity-estimates',
  'project-phase-dates-estimates',
  'project-phase-revenue-item-quantity-estimates',
  'project-revenue-item-price-estimates',
  'project-revenue-item-quantity-estimates',
].join(',');

interface Props {
  projectId: string;
  /** The set to edit. If it is left out, the form adds one. */
  estimateSet?: EstimateSet;
  /** Called after a save, too. */
  onClose: () => void;
}

class ProjectEstimateSetForm extends draftOf('project-estimate-set', ['name', 'backupEstimateSetId'], {
  from: ({ estimateSet }: Props) => estimateSet,
}) {
  readonly isNew = !this.props.estimateSet;

  readonly validations: Validations = validations(this, () => ({
    name: [
      validates.presence({ message: 'Must be present' }),
      validates.inline(() => !this.existingEstimateSetNames.includes(this.name ?? '') || 'Must be unique'),
    ],
  }));

  /** The names of the other sets. "Bid" and "bid" are two names. */
  get existingEstimateSetNames(): string[] {
    const { projectId, estimateSet } = this.props;

    return this.use(Store)
      .peekAll('project-estimate-set')
      .filter((set) => set.projectId === projectId && set !== estimateSet && !set.isNew)
      .map(({ name }) => name ?? '');
  }

  *save(): Flow {
    const { projectId, estimateSet = this.use(Store).create('project-estimate-set', { projectId }) } =
      this.props;

    yield* saveValidValues(estimateSet, this.changesTo(estimateSet), { include: INCLUDES });
    this.use(ProjectFigures).estimatesChanged(projectId);
  }
}

export const EstimateSetForm = observer(function EstimateSetForm(props: Props) {
  const { projectId, estimateSet, onClose } = props;
  const form = useForm({ model: useViewState(ProjectEstimateSetForm, props), afterSubmit: onClose });

  return (
    <FormDialog
      form={form}
      title={estimateSet ? 'Edit Estimate Set' : 'New Estimate Set'}
      size="sm"
      onClose={onClose}
    >
      <TextInput {...form.field('name')} takesFocus />
      <EstimateSetSelect
        {...form.field('backupEstimateSetId', { label: 'Backed by' })}
        hint="Supplies the estimates that this set lacks."
        projectId={projectId}
        excludeIds={estimateSet ? [estimateSet.id] : []}
      />
    </FormDialog>
  );
});

/** Chooses an estimate set. If the project has only one and it is not excluded, that set is chosen at once. */
const EstimateSetSelect = observer(function EstimateSetSelect({
  projectId,
  excludeIds,
  ...props
}: InputProps<string, string | null> & { projectId: string; excludeIds: readonly string[] }) {
  const figures = useService(ProjectFigures);

  const load = useComputedTask(projectId, function* (id) {
    const sets = yield* figures.loadEstimateSetsOf(id);
    const [only] = sets;
    if (only && sets.length === 1 && !excludeIds.includes(only.id)) props.onChange(only.id);

    return sets;
  });

  return (
    <Select<string>
      {...props}
      {...loadingProps(load)}
      isClearable
      blankLabel="None"
      options={idOptions(
        (load.value ?? []).filter(({ id }) => !excludeIds.includes(id)),
        'name',
      )}
    />
  );
});
