import { useService } from '@core/services/use-service';
import { isListed } from '@data/loading/record-list';
import { useQueryAll } from '@data/loading/use-query-all';
import { useRefreshWhileShown, WHEN_USER_RETURNS } from '@data/polling/use-refresh-while-shown';
import { addDays, type Day, daysBetween, endOfDay, firstDayOf, startOfDay } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { sortBy } from '@lib/lists/sort-by';
import { capitalize } from '@lib/text/casing';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import type { ResourceType } from '../resource';
import { UnavailabilityItem } from '../unavailability-item';
import { UnavailabilityTimeline } from '../unavailability-timeline';

const DAYS_SHOWN = 14;

const ALL_AVAILABLE = ['Everyone is available', 'Nobody and nothing is away'] as const;

/** What an empty list means for each kind of resource. */
const AVAILABLE: Record<ResourceType, readonly [string, string]> = {
  user: ['Everyone is available', 'Nobody is away'],
  equipment: ['All equipment is available', 'Nothing is away'],
  tractor: ['All tractors are available', 'Nothing is away'],
  trailer: ['All trailers are available', 'Nothing is away'],
};

interface Props {
  /** The kind and the id, such as "Customer|1". Several are joined by commas. */
  organization: string;
  /** Shows only people, or only one kind of machine. */
  resourceType?: ResourceType;
  day: Day;
  /** Change this number to reload the list. */
  version?: number;
}

/** Lists the people and machines that are away in the week of `day` or the week after. */
export const OrganizationUnavailabilities = observer(function OrganizationUnavailabilities({
  organization,
  resourceType,
  day,
  version,
}: Props) {
  const { timeZoneId } = useService(NavHierarchy);

  const first = firstDayOf('week', day);
  const last = addDays(first, DAYS_SHOWN - 1);
  const filter = {
    organization,
    'resource-type': resourceType && capitalize(resourceType),
    'start-at-max': endOfDay(last, timeZoneId).toISOString(),
    'end-at-min': startOfDay(first, timeZoneId).toISOString(),
  };

  // `current` is empty while other weeks load. Otherwise, the old weeks would say who is away.
  const load = useQueryAll('resource-unavailability', { filter, include: 'resource' });
  const { current, retry } = load;
  useRefreshWhileShown(load, { every: WHEN_USER_RETURNS });

  useEffect(() => {
    if (version) retry();
  }, [version, retry]);

  const span = `${formatDay(first, 'MMM D')} to ${formatDay(last, 'MMM D')}`;
  const [title, nobodyIsAway] = resourceType ? AVAILABLE[resourceType] : ALL_AVAILABLE;

  return (
    <LoadedItems
      from={current}
      items={sortBy(current.value?.filter(isListed), 'startAt')}
      empty={{
        icon: 'calendar',
        title,
        description: `${nobodyIsAway} from ${span}.`,
      }}
    >
      {(periods) => (
        <div className="grid grid-cols-1 gap-4">
          <Card title={span}>
            <UnavailabilityTimeline {...{ periods, timeZoneId }} days={daysBetween(first, last)} />
          </Card>
          <List aria-label="Time off">
            {periods.map((period) => (
              <UnavailabilityItem key={period.clientId} period={period} namesResource />
            ))}
          </List>
        </div>
      )}
    </LoadedItems>
  );
});
