import type { DayRange } from '@lib/dates/day-ranges';
import { use, useEffect, useEffectEvent } from 'react';
import { RangeCalendar, RangeCalendarStateContext } from 'react-aria-components';
import { calendarDate, type DayLimits } from './calendar-date';
import { CalendarFace } from './calendar-face';
import type { OpenDayRange } from './day-range';
import { useReadersToday } from './use-today';

interface Props extends DayLimits {
  label: string;
  value: OpenDayRange;
  onChange: (range: DayRange) => void;
  /** Called when the user has picked the first day. */
  onPickStart?: (day: string) => void;
  takesFocus?: boolean;
}

/** Shows a month in which the user picks a first and a last day. */
export function DayRangeCalendar({ label, value, onChange, onPickStart, min, max, takesFocus }: Props) {
  const today = useReadersToday();
  const start = calendarDate(value.startOn);
  const end = calendarDate(value.endOn) ?? start;

  return (
    <RangeCalendar
      {...{ autoFocus: takesFocus }}
      aria-label={label}
      firstDayOfWeek="sun"
      // If the user leaves the calendar after the first day, the day under the pointer must not become the last one.
      commitBehavior="reset"
      value={start && end && start.compare(end) <= 0 ? { start, end } : null}
      defaultFocusedValue={start ?? calendarDate(today)}
      minValue={calendarDate(min)}
      maxValue={calendarDate(max)}
      onChange={(range) => onChange({ startOn: range.start.toString(), endOn: range.end.toString() })}
      className="w-fit"
    >
      <CalendarFace isRange />
      {onPickStart && <StartWatcher onPickStart={onPickStart} />}
    </RangeCalendar>
  );
}

function StartWatcher({ onPickStart }: { onPickStart: (day: string) => void }) {
  const start = use(RangeCalendarStateContext)?.anchorDate?.toString();
  const report = useEffectEvent(onPickStart);

  useEffect(() => {
    if (start) report(start);
  }, [start]);

  return null;
}
