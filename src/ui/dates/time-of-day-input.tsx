import { instantAt, type TimeOfDay, timeOf } from '@lib/dates/time-of-day';
import type { ClearableProps } from '@ui/inputs/input-props';
import { TimeInput, type TimeInputProps } from './time-input';

const ZONE = 'utc';

/** Any day will do, in a zone whose clocks never change. */
const onSomeDay = (time: TimeOfDay) => instantAt('2000-01-01', time, ZONE);

/** A time that belongs to no day, as "HH:mm". */
export function TimeOfDayInput(props: ClearableProps<TimeOfDay> & Pick<TimeInputProps, 'blankMeridiem'>) {
  return (
    <TimeInput
      {...props}
      timeZoneId={ZONE}
      value={props.value ? onSomeDay(props.value) : null}
      blankValue={onSomeDay('07:00')}
      onChange={(time) => props.onChange(timeOf(time, ZONE))}
      onClear={props.isClearable ? () => props.onChange(null) : undefined}
    />
  );
}
