import { useService } from '@core/services/use-service';
import { formatDay } from '@lib/dates/format-in-zone';
import { isWeekend } from '@lib/dates/weekends';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Badge } from '@ui/badges/badge';
import { useToday } from '@ui/dates/use-today';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useCrewBoard } from '../board-context';

export const DayHeadings = observer(function DayHeadings() {
  const { viewport, pressure } = useCrewBoard();
  const today = useToday(useService(NavHierarchy).planningTimeZoneId);

  return (
    <div className="sticky top-0 z-3 grid min-h-9 grid-cols-(--columns) bg-surface text-xs shadow-[0_1px_var(--line)]">
      <div className="sticky left-0 z-1 border-r bg-surface" />
      {viewport.drawnDays.map(({ day, column }) => (
        <div
          key={day}
          style={{ gridColumnStart: column }}
          className={cn(
            'flex min-w-0 flex-wrap items-center gap-1 border-l px-2 py-1.5 font-medium',
            isWeekend(day) && 'bg-canvas',
          )}
        >
          <span className={cn(day === today && 'rounded-full bg-accent px-2 py-0.5 text-on-accent')}>
            {formatDay(day, 'ddd, MMM D')}
          </span>
          {pressure.overRequestedOn(day).map(({ key, name, missingCount }) => (
            <Badge key={key} size="xs" tone="red">
              {name} +{missingCount}
            </Badge>
          ))}
        </div>
      ))}
    </div>
  );
});
