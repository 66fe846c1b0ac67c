import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations, type Validations } from '@core/validation/validations';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { saveEach } from '@features/projects/figures/save-each';
import { MaterialSitePicker, MaterialTypePicker } from '@features/record-controls/pickers/material-pickers';
import { without } from '@lib/lists/membership';
import type { Maybe } from '@lib/values/presence';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { observer } from 'mobx-react-lite';

interface Props {
  projectId: string;
  /** The ids of materials that the project has already. */
  takenIds?: readonly Maybe<string>[];
  /** Called after a save, too. */
  onClose: () => void;
}

/** A site has two lists of materials: those that it supplies, and those that can be dumped there. */
const SPECIFIED_AS = [
  { value: 'supplyMaterialSites', label: 'Supplied there' },
  { value: 'dumpMaterialSites', label: 'Dumped there' },
] as const;

class ProjectMaterialTypes extends ViewState<Props> {
  @tracked accessor materialSiteId: string | null = null;
  @tracked accessor specifiedAs: (typeof SPECIFIED_AS)[number]['value'] = 'supplyMaterialSites';
  @tracked accessor materialTypeIds: readonly string[] = [];

  readonly isNew = true;
  readonly validations: Validations = validations(this, () => ({
    materialTypeIds: validates.inline(
      () => this.materialTypeIds.length > 0 || 'Material Type must be present',
    ),
  }));

  readonly isOffered = (type: RecordOf<'material-type-options-service.material-type'>): boolean =>
    !this.props.takenIds?.includes(type.id) &&
    (!this.materialSiteId || type.idsOf(this.specifiedAs).includes(this.materialSiteId));

  /** Saves the chosen materials. Each saved one leaves the choice, so that the next try adds only the rest. */
  *save(): Flow {
    const { projectId } = this.props;

    yield* saveEach(
      this.materialTypeIds.map((materialTypeId) => () => this.add({ projectId, materialTypeId })),
    );
  }

  private *add(values: { projectId: string; materialTypeId: string }): Flow {
    yield* saveValues(this.use(Store).create('project-material-type'), values, {
      include: 'project,material-type,material-type.material-supplier',
    });
    this.materialTypeIds = without(this.materialTypeIds, values.materialTypeId);
  }
}

/** Adds materials to a project. If the user chooses a site, the list has only materials that the site supplies or takes. */
export const ProjectMaterialTypeForm = observer(function ProjectMaterialTypeForm(props: Props) {
  const { onClose } = props;
  const state = useViewState(ProjectMaterialTypes, props);
  const form = useForm({ model: state, afterSubmit: onClose });

  return (
    <FormDialog form={form} title="Add Materials" onClose={onClose}>
      <MaterialSitePicker
        {...form.field('materialSiteId', { label: 'Material site' })}
        hint="Offers only the site’s materials."
        isClearable
      />
      {state.materialSiteId && (
        <SegmentedInput
          {...form.field('specifiedAs', { label: 'Materials that are' })}
          options={SPECIFIED_AS}
        />
      )}
      <MaterialTypePicker
        {...form.field('materialTypeIds', { label: 'Material types' })}
        isMultiple
        only={state.isOffered}
      />
    </FormDialog>
  );
});
