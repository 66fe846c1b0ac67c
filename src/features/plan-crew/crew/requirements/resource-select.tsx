import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { Fetch } from '@data/persistence/fetch';
import { uniq } from '@lib/lists/uniq';
import type { InputProps } from '@ui/inputs/input-props';
import type { Option } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import type { Requirement } from '../plan-crew';
import { type CrewChoices, NO_RESOURCES } from './crew-choices';

interface Props extends InputProps<string, string | null> {
  choices: CrewChoices;
  requirement: Requirement;
}

/**
 * Chooses the person or machine for a requirement. Each time it opens, it asks the server who is free, and says why the others
 * are not.
 */
export const ResourceSelect = observer(function ResourceSelect({ choices, requirement, ...field }: Props) {
  const fetch = useService(Fetch);
  const { resources } = choices;

  const loadAssignmentCandidatesTask = useTask({ policy: 'restartable' }, function* () {
    const ids = yield* fetch.meta(requirement.modelName, requirement.id, 'assignment_candidates');

    return Array.isArray(ids) ? ids.map(Number) : null;
  });

  const candidateIds = loadAssignmentCandidatesTask.lastValue;
  const errors = [...loadAssignmentCandidatesTask.serverErrors, ...resources.errors];
  const hasFailed = candidateIds === null || errors.length > 0;
  const noneText =
    resources.value?.length === 0
      ? NO_RESOURCES[choices.props.resourceType]
      : 'None of this classification is free';
  const options = optionsFor(choices, requirement, candidateIds);

  return (
    <Select<string>
      {...field}
      isClearable
      // If somebody is assigned, the name may still be loading.
      blankLabel={field.value ? 'Assigned' : 'Unassigned'}
      selectedLabel={
        field.value === requirement.resourceId && requirement.resource
          ? requirement.resource.nickname
          : resources.value?.find(({ id }) => id === field.value)?.nickname
      }
      options={options}
      isLoading={loadAssignmentCandidatesTask.isRunning}
      emptyText={hasFailed ? 'Could not load the candidates' : noneText}
      onOpen={() => {
        resources.retry();
        loadAssignmentCandidatesTask.start();
      }}
    />
  );
});

function optionsFor(
  choices: CrewChoices,
  requirement: Requirement,
  candidateIds: number[] | null | undefined,
): Option<string>[] {
  const resources = choices.resources.value ?? [];
  if (!candidateIds) return [];

  const candidates = uniq(candidateIds).flatMap(
    (wanted) => resources.find(({ id }) => Number(id) === wanted) ?? [],
  );
  const others = resources.filter(
    (resource) =>
      resource.classificationId === requirement.classificationId && !candidates.includes(resource),
  );

  return [...candidates, ...others].flatMap((resource): Option<string> | [] => {
    const otherJobs = choices.otherJobsOf(resource);
    const absence = choices.unavailabilityOf(resource);
    const option = {
      value: resource.id,
      label: resource.nickname ?? resource.label,
      description: otherJobs ? `On ${otherJobs}` : resource.externalId,
    };

    if (candidates.includes(resource)) return { ...option, group: 'Available' };
    if (absence)
      return { ...option, description: absence.description, group: 'Unavailable', isDisabled: true };

    return otherJobs ? { ...option, group: 'Booked', isDisabled: true } : [];
  });
}
