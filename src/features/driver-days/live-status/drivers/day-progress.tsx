import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { GoogleMapsService } from '@data/directions/google-maps-service';
import { addMinutes, minutesBetween } from '@lib/dates/instant';
import { Clock } from '@platform/clock/clock';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { CardRow } from '@ui/cards/card-row';
import { ProgressBar } from '@ui/loading/progress-bar';
import { observer } from 'mobx-react-lite';
import type { StatusShift } from '../records/status-shift';
import { currentLeg } from './current-leg';
import type { EntryProps } from './driver-row';

interface Props extends EntryProps {
  shift: StatusShift;
  siteEvents: readonly RecordOf<'site-event'>[];
}

/** Where the truck is headed, and when it should be there, by the driving time from its last position. */
export const DayProgress = observer(function DayProgress({ entry, board, shift, siteEvents }: Props) {
  const clock = useService(Clock);
  const maps = useService(GoogleMapsService);
  const formatDateTime = useFormatDateTime();

  const position = board.status.positions.of(entry.driverId);
  const leg = currentLeg(shift, siteEvents);
  const from = { latitude: position?.lastKnownLatitude, longitude: position?.lastKnownLongitude };
  const to = { latitude: leg?.to.addressLatitude, longitude: leg?.to.addressLongitude };

  const arrival = useComputedTask({ from, to }, function* () {
    const minutesLeft = yield* maps.getDrivingTime(from, to);

    return minutesLeft > 0 ? { minutesLeft, at: addMinutes(clock.now(), minutesLeft) } : null;
  });
  if (!leg || !position) return null;

  const driven = leg.since ? minutesBetween(leg.since, clock.now()) : 0;
  const total = driven + (arrival.value?.minutesLeft ?? 0);

  return (
    <CardRow label={leg.isHeadedToDestination ? 'Hauling to' : 'Headed to'} isLoading={arrival.isLoading}>
      {leg.to.name}
      {arrival.value && (
        <span className="mt-1 flex items-center gap-3 text-xs text-ink-muted">
          {leg.since && (
            <ProgressBar
              label="Share of the drive"
              isLabelHidden
              value={(100 * driven) / total}
              className="w-32"
            />
          )}
          {`there about ${formatDateTime(arrival.value.at, 'LT', { timeZone: shift.timeZoneId })}`}
        </span>
      )}
    </CardRow>
  );
});
