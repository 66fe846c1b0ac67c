import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { GoogleMapsService } from '@data/directions/google-maps-service';
import { nearestSite } from '@features/shifts/site-events/event-site';
import { addMinutes, minutesBetween } from '@lib/dates/instant';
import { joinPresent } from '@lib/text/join';
import { compact, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { CardRow } from '@ui/cards/card-row';
import { ProgressBar } from '@ui/loading/progress-bar';
import { useNow } from '@ui/motion/use-now';
import { observer } from 'mobx-react-lite';
import type { StatusShift } from '../records/status-shift';
import { currentLeg } from './current-leg';
import type { EntryProps } from './driver-row';

interface Props extends EntryProps {
  shift: StatusShift;
  siteEvents: readonly RecordOf<'site-event'>[];
}

/** The truck's next site and its expected arrival, by the driving time from its last position. */
export const DayProgress = observer(function DayProgress({ entry, board, shift, siteEvents }: Props) {
  const clock = useService(Clock);
  const maps = useService(GoogleMapsService);
  const formatDateTime = useFormatDateTime();

  const now = useNow();
  const position = board.status.positions.of(entry.driverId);
  const leg = currentLeg(shift, siteEvents);
  const from = { latitude: position?.lastKnownLatitude, longitude: position?.lastKnownLongitude };
  const to = { latitude: leg?.to.addressLatitude, longitude: leg?.to.addressLongitude };

  const arrival = useComputedTask({ from, to, site: leg?.to }, function* ({ site }) {
    const minutesLeft = yield* maps.getDrivingTime(from, to);

    return minutesLeft > 0 ? { site, minutesLeft, at: addMinutes(clock.now(), minutesLeft) } : null;
  });
  // An arrival time that was calculated for the previous site must not show for this one.
  const estimate = arrival.value?.site === leg?.to ? arrival.value : null;
  const near = nearestSite(
    from,
    compact([...(shift.job?.materialSites ?? []), shift.jobScheduleShift?.jobSite]),
  );
  const time = (at: Maybe<Date>) => formatDateTime(at, 'LT', { timeZone: zoneOf(shift) });
  const [ticketDueAt, unloadDueAt] = [shift.nextTransactionExpectedAt(now), shift.nextUnloadExpectedAt(now)];

  const driven = leg?.since ? minutesBetween(leg.since, now) : 0;
  const total = driven + (estimate?.minutesLeft ?? 0);

  return (
    <>
      {near && <CardRow label="Nearest site">{near.name}</CardRow>}
      {(ticketDueAt || unloadDueAt) && (
        <CardRow label="Due next">
          {joinPresent(
            [unloadDueAt && `unloading ${time(unloadDueAt)}`, ticketDueAt && `ticket ${time(ticketDueAt)}`],
            ' · ',
          )}
        </CardRow>
      )}
      {leg && position && (
        <CardRow label={leg.isHeadedToDestination ? 'Hauling to' : 'Headed to'} isLoading={arrival.isLoading}>
          {leg.to.name}
          {estimate && (
            <span className="mt-1 flex items-center gap-3 text-xs text-ink-muted">
              {leg.since && (
                <ProgressBar
                  label="Share of the drive"
                  isLabelHidden
                  value={(100 * driven) / total}
                  className="w-32"
                />
              )}
              {`there about ${time(estimate.at)}`}
            </span>
          )}
        </CardRow>
      )}
    </>
  );
});
