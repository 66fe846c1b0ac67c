import { formatDay } from '@lib/dates/format-in-zone';
import { useReadersToday } from '@ui/dates/use-today';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { type CalendarDay, type CalendarRange, calendarWeeks } from './calendar-weeks';

interface Props extends CalendarRange {
  label: string;
  /** Draws the content of a day. */
  children?: (day: CalendarDay) => ReactNode;
}

const WEEKDAYS = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'];

/** A wall calendar of whole weeks, from the week of `startOn` to that of `endOn`. */
export const CalendarMonth = observer(function CalendarMonth({ label, children, ...range }: Props) {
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
          {weeks.map((week) => (
            <tr key={week[0]?.date} className="divide-x border-t">
              {week.map((day) => (
                <td
                  key={day.date}
                  className={cn(
                    'relative h-24 p-1 align-top text-xs',
                    !day.isInRange && 'bg-sunken text-ink-subtle',
                  )}
                >
                  <DayNumber day={day} namesMonth={day.dayOfMonth === 1 || day.date === range.startOn} />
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

function DayNumber({ day, namesMonth }: { day: CalendarDay; namesMonth: boolean }) {
  return (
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
}
