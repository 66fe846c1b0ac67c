import { formatDay } from '@lib/dates/format-in-zone';
import { useReadersToday } from '@ui/dates/use-today';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { type CalendarDay, type CalendarRange, calendarWeeks } from './calendar-weeks';

interface Props extends CalendarRange {
  label: string;
  onDayClick?: (day: CalendarDay) => void;
  /** Draws the content of a day. */
  children?: (day: CalendarDay) => ReactNode;
}

const WEEKDAYS = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'];

/** A wall calendar of whole weeks, from the week of `startOn` to that of `endOn`. */
export const CalendarMonth = observer(function CalendarMonth({
  label,
  onDayClick,
  children,
  ...range
}: Props) {
  const weeks = calendarWeeks(range, useReadersToday());

  return (
    <div className="overflow-hidden rounded-card border bg-surface">
      <table aria-label={label} className="w-full table-fixed">
        <thead>
          <tr>
            {WEEKDAYS.map((weekday) => (
              <th
                key={weekday}
                scope="col"
                className="px-2 py-2 text-left text-xs font-medium text-ink-subtle"
              >
                {weekday}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {weeks.map(({ offset, days }) => (
            <tr key={offset} className="divide-x border-t">
              {days.map((day) => (
                <td
                  key={day.date}
                  className={cn(
                    'relative h-24 p-1 align-top text-xs',
                    !(day.isInRange && day.isActiveOn) && 'bg-sunken text-ink-subtle',
                    onDayClick && 'hover:bg-hover',
                  )}
                >
                  <DayNumber
                    day={day}
                    namesMonth={day.isFirstDayOfMonth || day.date === range.startOn}
                    onClick={onDayClick}
                  />
                  <div className="pointer-events-none relative mt-1 grid grid-cols-1 gap-1 [&_:is(a,button,input)]:pointer-events-auto">
                    {children?.(day)}
                  </div>
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
});

function DayNumber({
  day,
  namesMonth,
  onClick,
}: {
  day: CalendarDay;
  namesMonth: boolean;
  onClick: Props['onDayClick'];
}) {
  const number = (
    <time
      dateTime={day.date}
      aria-current={day.isToday ? 'date' : undefined}
      className={cn(
        'inline-flex h-6 min-w-6 items-center justify-center rounded-full px-1 font-medium whitespace-nowrap max-sm:px-0 max-sm:text-2xs',
        day.isToday && 'bg-accent text-on-accent',
      )}
    >
      {namesMonth ? formatDay(day.date, 'MMM D') : day.dayOfMonth}
    </time>
  );

  if (!onClick) return number;

  return (
    <button
      type="button"
      aria-label={formatDay(day.date, 'dddd, MMMM D, YYYY')}
      className="cover-parent cursor-pointer rounded-full"
      onClick={() => onClick(day)}
    >
      {number}
    </button>
  );
}
