import { Calendar } from 'react-aria-components';
import { calendarDate, type DayLimits } from './calendar-date';
import { CalendarFace } from './calendar-face';
import { useReadersToday } from './use-today';

interface Props extends DayLimits {
  label: string;
  value: string | null | undefined;
  onChange: (day: string) => void;
  takesFocus?: boolean;
}

/** Shows a month in which the user picks one day. It opens on the chosen day, or else on today. */
export function DayCalendar({ label, value, onChange, min, max, takesFocus }: Props) {
  const today = useReadersToday();
  const selected = calendarDate(value);

  return (
    <Calendar
      {...{ autoFocus: takesFocus }}
      aria-label={label}
      firstDayOfWeek="sun"
      value={selected}
      defaultFocusedValue={selected ?? calendarDate(today)}
      minValue={calendarDate(min)}
      maxValue={calendarDate(max)}
      onChange={(day) => onChange(day.toString())}
      className="w-fit"
    >
      <CalendarFace />
    </Calendar>
  );
}
