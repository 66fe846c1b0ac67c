import type { DayRange } from '@lib/dates/day-ranges';
import { Switch } from '@ui/inputs/switch';
import type { DayLimits } from './calendar-date';
import { DayCalendar } from './day-calendar';
import type { OpenDayRange } from './day-range';
import { DayRangeCalendar } from './day-range-calendar';

interface Props extends DayLimits {
  label: string;
  value: OpenDayRange;
  isRange: boolean;
  /** Called when the user changes the mode. Without it, the mode is fixed. */
  onModeChange?: (isRange: boolean) => void;
  onPickDay: (day: string) => void;
  onPickRange: (range: DayRange) => void;
  /** Called when the user has picked the first day of a range. */
  onPickStart?: (day: string) => void;
}

/** The open calendar of an input that takes either one day or a range of days. */
export function DayOrRangeCalendar(props: Props) {
  const { label, value, min, max, isRange, onModeChange, onPickDay, onPickRange, onPickStart } = props;
  const shared = { label, min, max, takesFocus: true };

  return (
    <>
      {isRange ? (
        <DayRangeCalendar {...shared} value={value} onChange={onPickRange} onPickStart={onPickStart} />
      ) : (
        <DayCalendar {...shared} value={value.startOn} onChange={onPickDay} />
      )}

      {onModeChange && (
        <div className="mt-2 border-t px-2 pt-3 touch:pt-1">
          <Switch label="Date range" value={isRange} onChange={onModeChange} />
        </div>
      )}
    </>
  );
}
