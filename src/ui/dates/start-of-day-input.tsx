import { useService } from '@core/services/use-service';
import { dayOf, startOfDay } from '@lib/dates/day';
import { readersZone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import type { InputProps } from '@ui/inputs/input-props';
import { DateInput } from './date-input';

type Props = InputProps<Date, Date | null> & { isClearable?: boolean };

/** An instant of which only the day matters: it reports the start of the chosen day on this device. */
export function StartOfDayInput({ value, onChange, ...props }: Props) {
  const zone = readersZone(useService(Clock));

  return (
    <DateInput
      {...props}
      value={value ? dayOf(value, zone) : null}
      onChange={(day: string | null) => onChange(day ? startOfDay(day, zone) : null)}
    />
  );
}
