import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { isListed } from '@data/loading/record-list';
import { Store } from '@data/store/store';
import { CrewAssignmentTasks } from '@features/crews/assigning/crew-assignment-tasks';
import { CrewRequirementDialog } from '@features/plan-crew/crew/requirements/crew-requirement-dialog';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { Dialog } from '@ui/overlays/dialog';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';

interface Props {
  requirement: AssignableRequirement;
  onClose: () => void;
}

/** Edits the times, the note and the other fields of a requirement. */
export const EditRequirement = observer(function EditRequirement({ requirement, onClose }: Props) {
  const store = useService(Store);
  const { reloadRequirementsTask } = useService(CrewAssignmentTasks);

  const plan = useComputedTask(requirement.jobProductionPlanId, function* (id) {
    return id ? yield* store.find('job-production-plan', id, { include: 'customer' }) : null;
  });
  if (plan.value)
    return (
      <CrewRequirementDialog
        plan={plan.value}
        resourceType={requirement.crewType}
        requirementId={requirement.id}
        afterSave={() => isListed(requirement) && reloadRequirementsTask.start(requirement)}
        onClose={onClose}
      />
    );

  return (
    <Dialog title="Edit Requirement" size="lg" onClose={onClose}>
      <Loaded from={plan}>{() => null}</Loaded>
    </Dialog>
  );
});
