import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations, type Validations } from '@core/validation/validations';
import { useViewState } from '@core/views/use-view-state';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { ProjectFigures } from '@features/projects/figures/project-figures';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { draftOf } from '@ui/forms/draft';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import type { Phase } from '../project-phases';

interface Props {
  projectId: string;
  /** The phase to edit. If it is left out, the form adds one. */
  phase?: Phase;
  afterSave?: () => void;
  afterDestroy?: () => void;
  onClose: () => void;
}

class PhaseDraft extends draftOf('project-phase', ['name', 'description'], {
  from: ({ phase }: Props) => phase,
}) {
  readonly isNew = !this.props.phase;
  readonly validations: Validations = validations(this, () => ({ name: validates.presence() }));

  *save(): Flow {
    const phase =
      this.props.phase ?? this.use(Store).create('project-phase', { projectId: this.props.projectId });

    yield* saveValidValues(phase, this.changesTo(phase));
  }
}

export const PhaseEditor = observer(function PhaseEditor(props: Props) {
  const { projectId, phase, onClose } = props;
  const figures = useService(ProjectFigures);
  const form = useForm({ model: useViewState(PhaseDraft, props), afterSubmit: props.afterSave ?? onClose });

  function afterDestroy() {
    figures.estimatesChanged(projectId);
    props.afterDestroy?.();
  }

  return (
    <FormDialog
      form={form}
      title={phase ? 'Edit Phase' : 'New Phase'}
      onClose={onClose}
      deletion={phase && <DeleteBtn model={phase} label="Delete" size="base" afterDestroy={afterDestroy} />}
    >
      <TextInput {...form.field('name')} takesFocus />
      <TextArea {...form.field('description')} />
    </FormDialog>
  );
});
