import { useService } from '@core/services/use-service';
import { CrewAssignmentTasks } from '@features/crews/assigning/crew-assignment-tasks';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { LaborerLoader } from '@records/crews/laborer-loader';
import { EquipmentLoader } from '@records/equipment/equipment-loader';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

/** Chooses the person for a requirement, and saves at once. When the list opens, it asks the server who is free. */
export const AssigneeSelect = observer(function AssigneeSelect({
  requirement,
}: {
  requirement: AssignableRequirement;
}) {
  const { fetchAssignmentCandidatesForRequirement: fetchCandidates, assignRequirementTask } =
    useService(CrewAssignmentTasks);
  const laborers = useService(LaborerLoader);
  const equipment = useService(EquipmentLoader);

  const customer = requirement.jobProductionPlan?.customer;
  const resources =
    requirement.crewType === 'labor'
      ? laborers.forCrewsOf(customer?.id, customer?.brokerId)
      : equipment.forBranch(customer?.brokerId);
  const candidates = new Set(requirement.assignmentCandidates);
  const { last: lastAsked } = fetchCandidates;
  const hasFailed = lastAsked?.isError && lastAsked.args[0] === requirement;

  return (
    <Select<string>
      label={requirement.resourceClassification?.name ?? 'Assigned'}
      size="sm"
      className="min-w-0"
      isClearable
      blankLabel="Open"
      emptyText={
        hasFailed ? 'Could not ask who is free. Open the list again to retry.' : 'None is free at that time'
      }
      {...loadingProps(resources)}
      isLoading={resources.isLoading || fetchCandidates.isRunning}
      onOpen={() => fetchCandidates.start(requirement)}
      options={(resources.value ?? []).flatMap(({ id, label }) =>
        candidates.has(id) ? { value: id, label } : [],
      )}
      selectedLabel={requirement.resource?.nickname}
      value={requirement.resourceId}
      onChange={(id) => assignRequirementTask.start(id ? { id } : null, requirement)}
    />
  );
});
