import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { Fetch } from '@data/persistence/fetch';
import { namesNextPage } from '@data/server/document';
import { resourcePath } from '@data/server/server';
import { addDays, type Day, dayOf } from '@lib/dates/day';
import { dayBounds } from '@lib/dates/day-ranges';
import type { Zone } from '@lib/dates/zone';
import { countOf } from '@lib/text/pluralize';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';

const MOST_COUNTED = 100;

interface Props {
  /** As in "older ticket". */
  noun: string;
  /** The resource, and that time of it by which the list has its days, as the server calls them. */
  of: readonly [resource: string, time: string];
  /** Of what waits, on whichever day. */
  filter: object;
  /** The first day that the list shows. */
  firstDay: Day;
  zone: Zone;
  onShow: (earliestDay: Day) => void;
}

/** For above a list of what waits for somebody, while it begins with a usual first day: what is older waits, too. */
export const OlderWaiting = observer(function OlderWaiting({
  noun,
  of,
  filter,
  firstDay,
  zone,
  onShow,
}: Props) {
  const fetch = useService(Fetch);
  const [resource, time] = of;

  const older = useComputedTask(
    { ...filter, ...dayBounds(time, { startOn: null, endOn: addDays(firstDay, -1) }, zone) },
    (olderOnes) =>
      orIfFailed(
        fetch.get(resourcePath(resource), {
          filter: olderOnes,
          fields: { [resource]: time },
          sort: time,
          page: { limit: MOST_COUNTED },
        }),
        undefined,
      ),
  ).current.value;

  const found = [older?.data ?? []].flat();
  const earliest = found[0]?.attributes?.[time];
  if (!older || typeof earliest !== 'string') return null;

  return (
    <AlertBox
      tone="blue"
      size="sm"
      actions={
        <Btn size="sm" onClick={() => onShow(dayOf(earliest, zone))}>
          Show
        </Btn>
      }
    >
      {namesNextPage(older) && 'More than '}
      {countOf(found.length, `older ${noun}`)} {found.length === 1 ? 'waits' : 'wait'}, too.
    </AlertBox>
  );
});
