import { compact } from '@lib/values/presence';
import { useRef } from 'react';
import { Calendar } from 'react-aria-components';
import { calendarDate } from './calendar-date';
import { CalendarFace } from './calendar-face';
import { useReadersToday } from './use-today';

interface Props {
  label: string;
  value: readonly string[];
  /** `shiftedDay` is the day that was pressed, when Shift was held. */
  onChange: (days: string[], shiftedDay?: string) => void;
}

/** A month in which each press turns one day on or off. */
export function MultiDayCalendar({ label, value, onChange }: Props) {
  const today = useReadersToday();
  const isShiftHeld = useRef(false);
  const noteShift = ({ shiftKey }: { shiftKey: boolean }) => (isShiftHeld.current = shiftKey);

  function report(days: string[]) {
    const pressed = days.find((day) => !value.includes(day)) ?? value.find((day) => !days.includes(day));

    onChange(days.toSorted(), isShiftHeld.current ? pressed : undefined);
  }

  return (
    <div className="w-fit select-none" onPointerDownCapture={noteShift} onKeyDownCapture={noteShift}>
      <Calendar
        aria-label={label}
        selectionMode="multiple"
        firstDayOfWeek="sun"
        value={compact(value.map(calendarDate))}
        defaultFocusedValue={calendarDate(value[0] ?? today)}
        onChange={(days) => report(days.map(String))}
      >
        <CalendarFace />
      </Calendar>
    </div>
  );
}
