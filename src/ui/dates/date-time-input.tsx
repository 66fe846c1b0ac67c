import { useService } from '@core/services/use-service';
import { dayOf, endOfDay, startOfDay } from '@lib/dates/day';
import { timeZoneAbbreviation } from '@lib/dates/format-in-zone';
import { addHours } from '@lib/dates/instant';
import { repeatedReadings } from '@lib/dates/time-of-day';
import {
  isWithinDayAfter,
  isWithinDayOf,
  lastSuchTime,
  normalizeEndAt,
  onDayNear,
} from '@lib/dates/time-ranges';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { FieldSet } from '@ui/inputs/field-set';
import type { ClearableProps } from '@ui/inputs/input-props';
import { useState } from 'react';
import { DateInput } from './date-input';
import { withDay } from './time-entry';
import { TimeInput } from './time-input';

export type DateTimeInputProps = ClearableProps<Date> & {
  timeZoneId: Zone;
  /** The minutes that the up and down keys move the time. */
  increment?: number;
  /** A day without a time is its first moment; its last, where the field is an upper limit. */
  isUpperLimit?: boolean;
  /** For the end of a range: a time without a day is the first such time after the start. */
  startAt?: Maybe<Date>;
  /** For a time that is known roughly: one without a day is the nearest such time. */
  near?: Maybe<Date>;
  /** For what has happened: a time without a day is the last such time, or one within the next hour. */
  hasHappened?: boolean;
  /** For work that lasts less than a day: a time typed over another also takes its day from `startAt` or `near`, until the user picks one. */
  dayFollowsTime?: boolean;
  /** False fixes the day, and only the time can change. */
  allowDateChange?: boolean;
};

/** An instant, as a day and a time in `timeZoneId`. Another day keeps the time on the clock. */
export function DateTimeInput(props: DateTimeInputProps) {
  const { label, value, onChange, onCommit, timeZoneId, increment, size } = props;
  const { allowDateChange = true, dayFollowsTime, isUpperLimit, startAt } = props;
  const clock = useService(Clock);
  const near = props.hasHappened ? addHours(clock.now(), -5) : props.near;
  const [hasPickedDay, setHasPickedDay] = useState(false);

  // A time that is typed beside a day that cannot be read waits for that day.
  const [unreadDay, setUnreadDay] = useState<{ over?: number; time?: Date }>();
  const waiting = unreadDay?.over === value?.getTime() ? unreadDay : undefined;
  const time = value ?? waiting?.time;

  // The time that came with a day is replaced by the first one that is typed, as in a blank field.
  const [assumedTime, setAssumedTime] = useState<Date>();
  const isTimeAssumed = !!value && value.getTime() === assumedTime?.getTime();

  const follows = dayFollowsTime && !hasPickedDay && !waiting;
  const isOpen =
    !value || (follows && (near ? isWithinDayOf(near, value) : isWithinDayAfter(startAt, value)));
  const readings = time ? repeatedReadings(time, timeZoneId) : [];

  function changeDay(day: string | null) {
    setHasPickedDay(day !== null);
    setUnreadDay(undefined);

    if (day) onChange(time && !isTimeAssumed ? withDay(time, day, timeZoneId) : timeOn(day));
    else if (waiting?.time) onChange(onItsDay(waiting.time));
    else if (props.isClearable) props.onChange(null);
  }

  function timeOn(day: string): Date {
    const edge = isUpperLimit ? endOfDay(day, timeZoneId) : startOfDay(day, timeZoneId);
    const at = props.near && !isUpperLimit ? withDay(props.near, day, timeZoneId) : edge;

    setAssumedTime(at);
    return at;
  }

  function changeTime(at: Date) {
    if (!waiting) onChange(onItsDay(at));
    else if (value) onChange(at);
    else setUnreadDay({ time: at });
  }

  /** The day that a typed time falls on by itself. */
  function onItsDay(at: Date): Date {
    if (!isOpen) return at;
    if (props.hasHappened) return lastSuchTime(at, addHours(clock.now(), 1), timeZoneId);
    if (near) return onDayNear(near, at, timeZoneId);

    return startAt ? normalizeEndAt(startAt, at, timeZoneId) : at;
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
          {...{ onCommit, timeZoneId, increment, size }}
          value={time}
          since={startAt}
          near={isOpen || isTimeAssumed ? near : undefined}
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
