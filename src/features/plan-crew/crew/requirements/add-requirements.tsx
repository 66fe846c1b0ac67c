import { failuresOf } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { CrewClassificationPicker } from '@features/record-controls/pickers/classification-pickers';
import { crewSearch } from '@lib/hauling/searches';
import { sortBy } from '@lib/lists/sort-by';
import { capitalize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { ServerErrors } from '@ui/errors/server-errors';
import { SearchInput } from '@ui/inputs/search-input';
import { Heading } from '@ui/layout/heading';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CrewRequirementForm } from '../crew-requirement-form';
import { isFilledBy, type Resource } from '../plan-crew';
import { NO_RESOURCES } from './crew-choices';
import type { CrewSection } from './crew-section';

/** Adds requirements to a crew. It stays open after each one, because a crew usually needs several. */
export const AddRequirements = observer(function AddRequirements({
  section,
  onClose,
}: {
  section: CrewSection;
  onClose: () => void;
}) {
  const { resources, requirements, props } = section;
  const [searchQuery, setSearchQuery] = useState('');
  const isTaken = (resource: Resource) =>
    Boolean(section.otherJobsOf(resource) || section.unavailabilityOf(resource));

  return (
    <Dialog
      title={`Add ${capitalize(props.resourceType)}`}
      description={`The plan has ${countOf(requirements.length, `${props.resourceType} requirement`)}.`}
      placement="side"
      isDismissable
      onClose={onClose}
      actions={
        <Btn variant="primary" onClick={onClose}>
          Done
        </Btn>
      }
    >
      <div className="flex flex-col gap-3">
        <AddOpenPosition section={section} />

        <Heading className="mt-3 font-medium">Or add by name</Heading>
        <SearchInput
          placeholder="Search by name or classification"
          value={searchQuery}
          onSearch={setSearchQuery}
        />
        <LoadedList
          aria-label="Resources"
          size="xs"
          from={resources}
          items={sortBy(crewSearch(resources.value ?? [], searchQuery), (resource) =>
            Number(isTaken(resource)),
          )}
          empty={{
            icon: 'search',
            title: searchQuery ? 'No matches' : NO_RESOURCES[props.resourceType],
          }}
        >
          {(resource) => <ResourceItem section={section} resource={resource} />}
        </LoadedList>
      </div>
    </Dialog>
  );
});

const AddOpenPosition = observer(function AddOpenPosition({ section }: { section: CrewSection }) {
  const { plan, resourceType } = section.props;
  const [classificationId, setClassificationId] = useState<string | null>(null);

  const addTask = useTask({ policy: 'enqueue' }, function* () {
    const form = new CrewRequirementForm(plan.app, resourceType).stage({
      jobProductionPlanId: plan.id,
      resourceClassificationId: classificationId,
    });

    // The form shows its errors.
    yield* failuresOf([form.saveTask.perform({ throwErrors: true })]);
    return form;
  });

  const lastForm = addTask.lastValue;

  return (
    <>
      <CrewClassificationPicker
        crewType={resourceType}
        label="Classification"
        value={classificationId}
        onChange={setClassificationId}
        error={lastForm?.isShowingErrors && !classificationId ? 'Choose a classification first.' : null}
      />
      <Btn icon="plus" className="self-start" isPending={addTask.isRunning} onClick={addTask.start}>
        Add Unassigned
      </Btn>
      <ServerErrors errors={lastForm?.serverErrors} />
    </>
  );
});

const ResourceItem = observer(function ResourceItem({
  section,
  resource,
}: {
  section: CrewSection;
  resource: Resource;
}) {
  const isOnPlan = section.requirements.some((requirement) => isFilledBy(requirement, resource));
  const otherJobs = section.otherJobsOf(resource);

  return (
    <ListItem
      title={resource.nickname ?? resource.label}
      subtitle={joinPresent(
        [resource.classificationName, resource.externalId, otherJobs && `On ${otherJobs}`],
        ' · ',
      )}
      aside={
        <>
          {section.unavailabilityOf(resource) && <Badge tone="yellow">Unavailable</Badge>}
          {isOnPlan && (
            <Badge tone="green" icon="check">
              On this plan
            </Badge>
          )}
        </>
      }
      actions={
        !isOnPlan && (
          <ClickTaskButton
            onClick={() => section.addAndAssignRequirementTask.perform(resource, Boolean(otherJobs))}
          >
            {otherJobs ? 'Add Anyway' : 'Add'}
          </ClickTaskButton>
        )
      }
    />
  );
});
