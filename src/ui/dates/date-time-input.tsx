import { useService } from '@core/services/use-service';
import { dayOf } from '@lib/dates/day';
import { timeZoneAbbreviation } from '@lib/dates/format-in-zone';
import { startOfMinute } from '@lib/dates/instant';
import { isWithinDayAfter, normalizeEndAt } from '@lib/dates/time-ranges';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FieldSet } from '@ui/inputs/field-set';
import type { ClearableProps } from '@ui/inputs/input-props';
import { useState } from 'react';
import { DateInput } from './date-input';
import { withDay } from './time-entry';
import { TimeInput } from './time-input';

export type DateTimeInputProps = ClearableProps<Date> & {
  timeZoneId: string;
  /** The minutes that the up and down keys move the time. */
  increment?: number;
  /** A time that is typed before its day is the first such time from here on; today's without it. */
  since?: Maybe<Date>;
  /** For the end of a range: it stays within a day after the start, until the user picks its day. */
  startAt?: Maybe<Date>;
  /** False fixes the day, and only the time can change. */
  allowDateChange?: boolean;
};

/** An instant, as a day and a time in `timeZoneId`. Another day keeps the time on the clock. */
export function DateTimeInput(props: DateTimeInputProps) {
  const { label, value, onChange, onCommit, timeZoneId, increment, size, startAt } = props;
  const { allowDateChange = true, since = startAt } = props;
  const clock = useService(Clock);
  const time = value ?? startOfMinute(clock.now());
  const [hasPickedDay, setHasPickedDay] = useState(false);

  function changeDay(day: string | null) {
    setHasPickedDay(day !== null);
    if (day) onChange(withDay(time, day, timeZoneId));
    else if (props.isClearable) props.onChange(null);
  }

  function changeTime(at: Date) {
    const followsStart = !hasPickedDay && isWithinDayAfter(startAt, value);
    onChange(since && (!value || followsStart) ? normalizeEndAt(since, at, timeZoneId) : at);
  }

  return (
    <FieldSet {...props}>
      <DateInput
        {...{ size, onCommit }}
        label={`${label}: date`}
        isLabelHidden
        isClearable
        isDisabled={props.isDisabled || !allowDateChange}
        className="max-w-52 min-w-40 flex-1"
        value={value ? dayOf(value, timeZoneId) : null}
        onChange={changeDay}
        onWithdraw={props.onWithdraw}
      />
      <div className="flex items-baseline gap-2">
        <TimeInput
          {...{ value, onCommit, timeZoneId, increment, size, since }}
          onChange={changeTime}
          label={`${label}: time`}
          isLabelHidden
        />
        <span className="text-xs text-ink-subtle">{timeZoneAbbreviation(timeZoneId, time)}</span>
      </div>
    </FieldSet>
  );
}
