import type { Day } from '@lib/dates/day';
import { describeOnDay, isOnDay } from '@records/crews/unavailability-days';
import { zoneOf } from '@records/zones/zone-of';
import { observer } from 'mobx-react-lite';
import type { Unavailability } from './resource';

/** Shows the periods that fall on a day of the calendar. All of them belong to one resource. */
export const UnavailabilitiesOnDay = observer(function UnavailabilitiesOnDay(props: {
  periods: readonly Unavailability[];
  day: Day;
}) {
  const periods = props.periods.filter((period) => isOnDay(period, props.day, zoneOf(period)));

  return periods.map((period) => (
    <p
      key={period.clientId}
      data-tone="yellow"
      className="rounded-control bg-tone-soft px-2.5 py-1.5 text-xs wrap-break-word text-tone-ink"
    >
      <span className="font-medium">Unavailable: </span>
      {describeOnDay(period, props.day)}
    </p>
  ));
});
