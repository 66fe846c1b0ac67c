import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { sortByDate } from '@lib/dates/compare-dates';
import type { Maybe } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import type { SiteEventType } from '@records/shifts/site-event';
import { zoneOf } from '@records/zones/zone-of';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import type { ShiftProps } from '../frame/shift';
import { SiteEventsFetcher } from './site-events-fetcher';

/** A newer server may know more types than this client. */
const ACTIONS: Partial<Record<SiteEventType, string>> = {
  arrive_site: 'Arrived at',
  depart_site: 'Left',
  start_work: 'Started work at',
  stop_work: 'Ended work at',
};

const actionOf = (type: Maybe<SiteEventType>) => (type && ACTIONS[type]) || 'At';

/** Lists the places where the truck of a working shift has been, the first one first. */
export const ShiftSiteEvents = observer(function ShiftSiteEvents({ shift }: ShiftProps) {
  const fetcher = useService(SiteEventsFetcher);
  const formatDateTime = useFormatDateTime();
  const load = useComputedTask(shift.id, (id) =>
    fetcher.fetchTask.perform({ 'tender-job-schedule-shift': id }),
  );
  useRefreshWhileShown(load);

  return (
    <LoadedList
      aria-label="Site events"
      from={load}
      items={
        load.value &&
        sortByDate(
          fetcher.all.filter(({ tenderJobScheduleShiftId }) => tenderJobScheduleShiftId === shift.id),
          'eventAt',
        )
      }
      empty={{ icon: 'route', title: 'The truck has not been at a site yet', isCompact: true }}
    >
      {({ eventType, eventSite, eventAt }) => (
        <ListItem
          title={`${actionOf(eventType)} ${eventSite?.name ?? 'an unknown site'}`}
          aside={formatDateTime(eventAt, 'LT', { timeZone: zoneOf(shift) })}
        />
      )}
    </LoadedList>
  );
});
