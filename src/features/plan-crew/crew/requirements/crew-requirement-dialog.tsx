import { refusal } from '@core/errors/server-error';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { useViewState } from '@core/views/use-view-state';
import { Store } from '@data/store/store';
import { whyMachineStays } from '@records/crews/holder-change';
import { Btn } from '@ui/buttons/btn';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { Dialog } from '@ui/overlays/dialog';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CrewRequirementForm, type RequirementValues } from '../crew-requirement-form';
import { type Requirement, resourceRequirementIncludes } from '../plan-crew';
import type { CrewProps } from './crew-choices';
import { CrewSection } from './crew-section';
import { REQUIREMENT_LABELS, RequirementFields } from './requirement-fields';
import { ResourceSelect } from './resource-select';

interface Props extends CrewProps {
  requirementId: string;
  /** Called after the requirement was saved or deleted. */
  afterSave: () => void;
  onClose: () => void;
}

/** Edits one requirement, for screens that hold only a light copy of it. */
export const CrewRequirementDialog = observer(function CrewRequirementDialog(props: Props) {
  const store = useService(Store);

  const loaded = useComputedTask([props.resourceType, props.requirementId] as const, ([type, id]) =>
    store.find(`${type}-requirement`, id, {
      include: resourceRequirementIncludes[type],
      reload: true,
    }),
  );

  if (loaded.value) return <RequirementForm {...props} requirement={loaded.value} />;

  return (
    <Dialog title="Edit Requirement" size="lg" onClose={props.onClose}>
      <Loaded from={loaded}>{() => null}</Loaded>
    </Dialog>
  );
});

const RequirementForm = observer(function RequirementForm(props: Props & { requirement: Requirement }) {
  const { plan, resourceType, requirement, afterSave, onClose } = props;
  const section = useViewState(CrewSection, { plan, resourceType });
  const [model] = useState(() => new CrewRequirementForm(requirement.app, requirement));

  function finish() {
    afterSave();
    onClose();
  }

  const form = useForm({
    model,
    *submit(): Flow {
      const hindrance = model.valueOfAttr('resourceId') ? undefined : yield* whyMachineStays(requirement);
      if (hindrance) throw refusal(hindrance);

      yield* model.saveTask.perform({ throwErrors: true });
    },
    afterSubmit: finish,
  });

  const deleteTask = useTask({ policy: 'drop' }, function* () {
    yield* section.askToDeleteTask.perform([requirement]);
    if (requirement.isDestroyed) finish();
  });

  function staged<Name extends keyof RequirementValues>(name: Name, label: string) {
    return {
      label,
      value: model.valueOfAttr(name),
      onChange: (value: RequirementValues[Name]) => model.stage({ [name]: value }),
    };
  }

  const labels = REQUIREMENT_LABELS;
  const fields = {
    startAt: { label: labels.startAt, value: model.startAt, onChange: (at: Date) => model.setStartAt(at) },
    endAt: { label: labels.endAt, value: model.endAt, onChange: (at: Date) => model.setEndAt(at) },
    craftClassId: staged('craftClassId', labels.craftClassId),
    mobilizationMethod: staged('mobilizationMethod', labels.mobilizationMethod),
    projectCostClassificationId: staged('projectCostClassificationId', labels.projectCostClassificationId),
    note: staged('note', labels.note),
    isValidatingOverlapping: staged('isValidatingOverlapping', labels.isValidatingOverlapping),
  };

  return (
    <FormDialog
      form={form}
      title={`Edit ${requirement.classificationName ?? 'Requirement'}`}
      size="lg"
      deletion={
        <Btn variant="ghost" icon="trash-alt" isPending={deleteTask.isRunning} onClick={deleteTask.start}>
          Delete
        </Btn>
      }
      onClose={onClose}
    >
      <ResourceSelect {...staged('resourceId', 'Assigned')} choices={section} requirement={requirement} />
      <RequirementFields
        choices={section}
        requirement={requirement}
        fields={fields}
        onResetTimings={model.hasOwnTimings ? () => model.resetTimings() : undefined}
      />
    </FormDialog>
  );
});
