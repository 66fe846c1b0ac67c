import { useService } from '@core/services/use-service';
import { isBefore, isSameInstant } from '@lib/dates/compare-dates';
import { dayOf, endOfDay, startOfDay } from '@lib/dates/day';
import { timeZoneAbbreviation } from '@lib/dates/format-in-zone';
import { instantAt, repeatedReadings } from '@lib/dates/time-of-day';
import { onItsDay, ORDINARY_DAY, type TimeContext } from '@lib/dates/time-ranges';
import type { Zone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { FieldSet } from '@ui/inputs/field-set';
import type { ClearableProps } from '@ui/inputs/input-props';
import { useState } from 'react';
import { DateInput } from './date-input';
import { withDay } from './time-entry';
import { TimeInput, type TimeInputProps } from './time-input';

export type DateTimeInputProps = ClearableProps<Date> &
  TimeContext &
  Pick<TimeInputProps, 'increment' | 'blankMeridiem'> & {
    timeZoneId: Zone;
    /** A day without a time is its first moment; its last, where the field is an upper limit. */
    isUpperLimit?: boolean;
    /** The form proposes the value that it opens with, so that nobody has chosen its day yet. */
    isProposed?: boolean;
    /** False fixes the day, and only the time can change. */
    allowDateChange?: boolean;
  };

/**
 * An instant, as a day and a time in `timeZoneId`. Another day keeps the time on the clock. A typed time takes the day of `near`, or
 * that of the night beside it, or follows `startAt`; but a day that somebody has chosen stays.
 */
export function DateTimeInput(props: DateTimeInputProps) {
  const { label, value, onChange, onCommit, timeZoneId, increment, blankMeridiem, size } = props;
  const { allowDateChange = true, isUpperLimit, near, startAt } = props;
  const clock = useService(Clock);
  const [isDayPicked, setIsDayPicked] = useState(!allowDateChange);

  // A time that is typed beside a day that cannot be read waits for that day.
  const [unreadDay, setUnreadDay] = useState<{ over?: number; time?: Date }>();
  const waiting = unreadDay?.over === value?.getTime() ? unreadDay : undefined;
  const time = value ?? waiting?.time;

  // The time that came with the form, or with a day, is replaced by the first one that is typed, as in a blank field.
  const [assumedTime, setAssumedTime] = useState(props.isProposed ? value : null);
  const isTimeAssumed = isSameInstant(value, assumedTime);

  const onOwnDay = (at: Date) => onItsDay(at, { near, startAt }, timeZoneId);
  // A time that would not fall on this day by itself has been put there.
  const isDayOpen =
    !value ||
    (!isDayPicked && (isTimeAssumed || isBefore(value, startAt) || isSameInstant(value, onOwnDay(value))));
  const readings = time ? repeatedReadings(time, timeZoneId) : [];

  function changeDay(day: string | null) {
    setIsDayPicked(day !== null);
    setUnreadDay(undefined);

    if (day) {
      const at = time ? withDay(time, day, timeZoneId) : timeOn(day);
      if (!time || isTimeAssumed) setAssumedTime(at);
      onChange(at);
    } else if (waiting?.time) onChange(onOwnDay(waiting.time));
    else if (props.isClearable) props.onChange(null);
  }

  function timeOn(day: string): Date {
    if (isUpperLimit) return endOfDay(day, timeZoneId);

    return near ? withDay(near, day, timeZoneId) : startOfDay(day, timeZoneId);
  }

  function changeTime(at: Date) {
    if (!waiting) onChange(isDayOpen ? onOwnDay(at) : at);
    else if (value) onChange(at);
    else setUnreadDay({ time: at });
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
        onWithdraw={() => {
          setUnreadDay({ over: value?.getTime(), time: waiting?.time });
          props.onWithdraw?.();
        }}
      />
      <div className="flex items-baseline gap-2">
        <TimeInput
          {...{ onCommit, timeZoneId, increment, blankMeridiem, size, near }}
          value={time}
          typedOn={
            isDayOpen && !waiting && (near ?? startAt)
              ? instantAt(ORDINARY_DAY, '12:00', timeZoneId)
              : undefined
          }
          since={startAt}
          isAssumed={isTimeAssumed}
          onChange={changeTime}
          label={`${label}: time`}
          isLabelHidden
        />
        {readings.length > 1 ? (
          <BtnGrp
            aria-label={`${label}: before or after the clocks change`}
            size={size}
            options={readings.map((at) => ({
              value: at.getTime(),
              label: timeZoneAbbreviation(timeZoneId, at),
            }))}
            selected={time?.getTime()}
            onSelect={(at: number) => {
              changeTime(new Date(at));
              onCommit?.();
            }}
          />
        ) : (
          <span className="text-xs text-ink-subtle">
            {timeZoneAbbreviation(timeZoneId, time ?? clock.now())}
          </span>
        )}
      </div>
    </FieldSet>
  );
}
