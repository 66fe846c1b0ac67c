import { useService } from '@core/services/use-service';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { isWeekend } from '@lib/dates/weekends';
import type { Zone } from '@lib/dates/zone';
import { groupToMap } from '@lib/lists/group-by';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { describePeriod, isAllDay, isOnDay, timesOnDay } from '@records/crews/unavailability-days';
import { zoneOf } from '@records/zones/zone-of';
import { useToday } from '@ui/dates/use-today';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { resourceName, type Unavailability } from './resource';

interface Props {
  periods: readonly Unavailability[];
  days: readonly Day[];
  timeZoneId: Zone;
}

const ROW = 'grid grid-cols-1 items-center gap-x-3 gap-y-1 px-gutter py-2 sm:grid-cols-[13rem_1fr]';

/**
 * Shows a bar for each absence. People who are away at the same time for the same reason share one. A pale day is a partial one.
 */
export const UnavailabilityTimeline = observer(function UnavailabilityTimeline({
  periods,
  days,
  timeZoneId,
}: Props) {
  const today = useToday(timeZoneId);
  const formatter = useService(DateTimeFormatter);
  const groups = [...groupToMap(periods, (period) => period.groupKey)];

  return (
    <div className="divide-y">
      <div aria-hidden className={ROW}>
        <div className="flex text-center text-xs text-ink-muted tabular-nums sm:col-start-2">
          {days.map((day) => (
            <span
              key={day}
              className={cn('min-w-0 flex-1', day === today && 'font-semibold text-accent-ink')}
            >
              <span className="block">{formatDay(day, 'ddd').charAt(0)}</span>
              {formatDay(day, 'D')}
            </span>
          ))}
        </div>
      </div>

      {groups.map(([key, group]) => {
        const [period] = group;
        const zone = zoneOf(period);

        return (
          <div key={key} className={cn(ROW, 'hover:bg-hover')}>
            <div className="min-w-0">
              <p className="truncate font-medium">
                {group.map(({ resource }) => resourceName(resource)).join(', ')}
              </p>
              <p className="truncate text-xs text-ink-muted">{period.description}</p>
            </div>

            <div title={describePeriod(period, zone, formatter)} data-tone="yellow" className="flex gap-px">
              {days.map((day) => {
                const isAway = isOnDay(period, day, zone);
                const shade = isAllDay(period, day, zone) ? 'bg-tone' : 'bg-tone/45';

                return (
                  <span
                    key={day}
                    title={
                      isAway
                        ? `${formatDay(day, 'ddd, MMM D')}: ${timesOnDay(period, day, zone, formatter.formatInPlace)}`
                        : undefined
                    }
                    className={cn(
                      'h-6 flex-1 rounded-xs',
                      isAway ? shade : isWeekend(day) ? 'bg-pressed' : 'bg-sunken',
                    )}
                  />
                );
              })}
            </div>
          </div>
        );
      })}
    </div>
  );
});
