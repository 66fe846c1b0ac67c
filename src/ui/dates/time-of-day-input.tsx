import { addHours } from '@lib/dates/instant';
import { instantAt, type TimeOfDay, timeOf } from '@lib/dates/time-of-day';
import type { Maybe } from '@lib/values/presence';
import type { ClearableProps } from '@ui/inputs/input-props';
import { TimeInput, type TimeInputProps } from './time-input';

const ZONE = 'utc';

/** The day does not matter, and this zone never changes its clocks. */
const onSomeDay = (time: TimeOfDay) => instantAt('2000-01-01', time, ZONE);

type Props = ClearableProps<TimeOfDay> &
  Pick<TimeInputProps, 'firstBlankHour'> & {
    /** When the work begins, if this field is its end. "5" is then the first 5 o'clock that is more than an hour later. */
    workStart?: Maybe<TimeOfDay>;
    /** The time of something that happens at about the same time. For night work, "7" is then 7 PM. */
    near?: Maybe<TimeOfDay>;
  };

/** Takes a time without a day, as "HH:mm". */
export function TimeOfDayInput(props: Props) {
  return (
    <TimeInput
      // A plan that starts at "4" starts in the morning.
      firstBlankHour={4}
      {...props}
      timeZoneId={ZONE}
      value={props.value ? onSomeDay(props.value) : null}
      blankValue={onSomeDay('07:00')}
      near={props.near ? onSomeDay(props.near) : null}
      since={props.workStart ? addHours(onSomeDay(props.workStart), 1) : null}
      onChange={(time) => props.onChange(timeOf(time, ZONE))}
      onClear={props.isClearable ? () => props.onChange(null) : undefined}
    />
  );
}
