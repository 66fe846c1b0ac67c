import { isListed } from '@data/loading/record-list';
import { sortByDescending } from '@lib/lists/sort-by';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { absenceName, type Resource } from './resource';
import { ResourcePageBtn } from './resource-page-btn';
import { UnavailabilityDialog } from './unavailability-dialog';
import { UnavailabilityItem } from './unavailability-item';
import { useCanEditUnavailabilities } from './use-can-edit-unavailabilities';

interface Props {
  /** Load the resource with `resource-unavailabilities` and `resource-unavailabilities.created-by`. */
  resource: Resource;
  title?: string;
  /** If true, the list links to the resource's page. Leave this out on that page itself. */
  linksToResource?: boolean;
  /** Called after a save and after a delete. */
  afterSave?: () => void;
}

/** Lists when a person, machine or vehicle cannot be scheduled, the latest first. */
export const ResourceUnavailabilities = observer(function ResourceUnavailabilities(props: Props) {
  const { resource, title = absenceName(resource), linksToResource, afterSave } = props;
  const canEdit = useCanEditUnavailabilities();
  const [isShowingForm, setIsShowingForm] = useState(false);

  const periods = sortByDescending(resource.resourceUnavailabilities.filter(isListed), 'startAt');

  return (
    <Card
      title={title}
      actions={
        <>
          {linksToResource && <ResourcePageBtn resource={resource} />}
          {canEdit && (
            <Btn icon="plus" onClick={() => setIsShowingForm(true)}>
              {resource.isA('user') ? 'Add Time Off' : 'Take Out of Service'}
            </Btn>
          )}
        </>
      }
    >
      {periods.length === 0 ? (
        <EmptyState
          isCompact
          icon="calendar"
          title="Always available"
          description={canEdit && 'Add the times that must not be scheduled.'}
        />
      ) : (
        <List aria-label={title}>
          {periods.map((period) => (
            <UnavailabilityItem key={period.clientId} period={period} afterSave={afterSave} />
          ))}
        </List>
      )}

      {isShowingForm && (
        <UnavailabilityDialog {...{ resource, afterSave }} onClose={() => setIsShowingForm(false)} />
      )}
    </Card>
  );
});
