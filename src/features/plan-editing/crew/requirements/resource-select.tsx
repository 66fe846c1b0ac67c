import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { Fetch } from '@data/persistence/fetch';
import type { Option } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import type { Requirement } from '../plan-crew';
import type { CrewSection } from './crew-section';

interface Props {
  section: CrewSection;
  requirement: Requirement;
}

/** Offers whom the server names as candidates, asked anew each time it opens, and shows why the others cannot come. */
export const ResourceSelect = observer(function ResourceSelect({ section, requirement }: Props) {
  const fetch = useService(Fetch);
  const { resources } = section;

  const loadAssignmentCandidatesTask = useTask({ policy: 'restartable' }, function* () {
    const meta = yield* fetch.meta(requirement.modelName, requirement.id, 'assignment_candidates');
    const ids = meta?.assignment_candidates;

    return Array.isArray(ids) ? ids.map(Number) : null;
  });

  const candidateIds = loadAssignmentCandidatesTask.lastValue;
  const hasFailed = candidateIds === null || resources.errors.length > 0;
  const options = optionsFor(section, requirement, candidateIds);

  return (
    <Select<string>
      label={`Assigned as ${requirement.classificationName ?? 'crew'}`}
      isLabelHidden
      isClearable
      size="sm"
      className="min-w-0 grow"
      blankLabel="Unassigned"
      value={requirement.resourceId}
      selectedLabel={
        requirement.resource?.nickname ??
        resources.value?.find(({ id }) => id === requirement.resourceId)?.label
      }
      options={options}
      isLoading={loadAssignmentCandidatesTask.isRunning}
      emptyText={hasFailed ? 'Could not load the candidates' : 'None of this classification is free'}
      onOpen={() => {
        resources.retry();
        loadAssignmentCandidatesTask.start();
      }}
      onChange={(id) =>
        id ? section.assignTask.start(requirement, id) : section.unAssignTask.start(requirement)
      }
    />
  );
});

function optionsFor(
  section: CrewSection,
  requirement: Requirement,
  candidateIds: number[] | null | undefined,
): Option<string>[] {
  const resources = section.resources.value ?? [];
  if (!candidateIds) return [];

  const candidates = resources.filter(({ id }) => candidateIds.includes(Number(id)));
  const others = resources.filter(
    (resource) =>
      resource.classificationId === requirement.classificationId && !candidates.includes(resource),
  );

  return [...candidates, ...others].flatMap((resource): Option<string> | [] => {
    const otherJobs = section.otherJobsOf(resource.id);
    const absence = section.unavailabilityOf(resource);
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
