import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { Fetch } from '@data/persistence/fetch';
import { useRefreshWhileShown, WHEN_USER_RETURNS } from '@data/polling/use-refresh-while-shown';
import { namesNextPage } from '@data/server/document';
import { resourcePath } from '@data/server/server';
import { addDays, type Day, dayOf } from '@lib/dates/day';
import { dayBounds } from '@lib/dates/day-ranges';
import type { Zone } from '@lib/dates/zone';
import { countOf } from '@lib/text/pluralize';
import { observer } from 'mobx-react-lite';
import { LeftOutNotice } from './left-out-notice';

const MOST_COUNTED = 100;

interface Props {
  /** The name of one record: "older ticket". */
  noun: string;
  /** The server's names for the type of record, and for the time by which the list sorts its days. */
  of: readonly [resource: string, time: string];
  /** Include the list's filters that stay after "Show". Otherwise, the list would have fewer rows than this says. */
  filter: object;
  /** The first day of the list. If it is given, only older records are counted. */
  firstDay?: Day;
  zone: Zone;
  onShow: (earliestDay: Day) => void;
}

/** Put this above a list that shows only a part of the waiting records. It says how many others wait, and opens them. */
export const AlsoWaiting = observer(function AlsoWaiting({
  noun,
  of,
  filter,
  firstDay,
  zone,
  onShow,
}: Props) {
  const fetch = useService(Fetch);
  const [resource, time] = of;

  const load = useComputedTask(
    { ...filter, ...dayBounds(time, { startOn: null, endOn: firstDay && addDays(firstDay, -1) }, zone) },
    (wanted) =>
      orIfFailed(
        fetch.get(resourcePath(resource), {
          filter: wanted,
          fields: { [resource]: time },
          sort: `-${time}`,
          page: { limit: MOST_COUNTED },
        }),
        undefined,
      ),
  );
  useRefreshWhileShown(load, { every: WHEN_USER_RETURNS });
  const others = load.current.value;

  const found = [others?.data ?? []].flat();
  // The button goes back only as far as the hundredth record. A list that loads all its rows could not show a whole year.
  const earliest = found.at(-1)?.attributes?.[time];
  if (!others || typeof earliest !== 'string') return null;

  return (
    <LeftOutNotice onShow={() => onShow(dayOf(earliest, zone))}>
      {(namesNextPage(others) || found.length === MOST_COUNTED) && 'At least '}
      {countOf(found.length, noun)} {found.length === 1 ? 'waits' : 'wait'}, too.
    </LeftOutNotice>
  );
});
