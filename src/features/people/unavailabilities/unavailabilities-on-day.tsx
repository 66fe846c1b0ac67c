import { useService } from '@core/services/use-service';
import type { Day } from '@lib/dates/day';
import { joinPresent } from '@lib/text/join';
import { periodsOnDay, timesOnDay } from '@records/crews/unavailability-days';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { observer } from 'mobx-react-lite';
import type { Unavailability } from './resource';

/** For a calendar's day: those of one resource's periods that touch it. */
export const UnavailabilitiesOnDay = observer(function UnavailabilitiesOnDay(props: {
  periods: readonly Unavailability[];
  day: Day;
}) {
  const { timeZoneId } = useService(NavHierarchy);

  return periodsOnDay(props.periods, props.day, timeZoneId).map((period) => (
    <p
      key={period.clientId}
      data-tone="yellow"
      className="rounded-control bg-tone-soft px-2.5 py-1.5 text-xs wrap-break-word text-tone-ink"
    >
      <span className="font-medium">Unavailable: </span>
      {joinPresent([timesOnDay(period, props.day, timeZoneId), period.description], ' · ')}
    </p>
  ));
});
