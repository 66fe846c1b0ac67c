import { dayOf, startOfDay } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import type { InputProps } from '@ui/inputs/input-props';
import { DateInput, type DateInputProps } from './date-input';

type Props = InputProps<Date, Date | null> &
  Pick<DateInputProps, 'tense'> & { isClearable?: boolean; timeZoneId: Zone };

/** Takes a day, but holds it as a moment: the start of that day in `timeZoneId`. */
export function StartOfDayInput({ value, onChange, timeZoneId: zone, ...props }: Props) {
  return (
    <DateInput
      {...props}
      value={value ? dayOf(value, zone) : null}
      onChange={(day: string | null) => onChange(day ? startOfDay(day, zone) : null)}
    />
  );
}
