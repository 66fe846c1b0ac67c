import { useService } from '@core/services/use-service';
import { isBefore, isSameInstant } from '@lib/dates/compare-dates';
import { dayOf, endOfDay, startOfDay } from '@lib/dates/day';
import { formatInZone, timeZoneAbbreviation } from '@lib/dates/format-in-zone';
import { instantAt, repeatedReadings } from '@lib/dates/time-of-day';
import { amidSameWork, amidWork, onItsDay, ORDINARY_DAY, type TimeContext } from '@lib/dates/time-ranges';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { FieldSet } from '@ui/inputs/field-set';
import type { ClearableProps } from '@ui/inputs/input-props';
import { useState } from 'react';
import { DateInput, type DateInputProps } from './date-input';
import { withDay } from './time-entry';
import { TimeInput, type TimeInputProps } from './time-input';

export type DateTimeInputProps = ClearableProps<Date> &
  TimeContext &
  Pick<TimeInputProps, 'increment' | 'firstBlankHour'> &
  Pick<DateInputProps, 'isInitiallyOpen' | 'tense'> & {
    timeZoneId: Zone;
    /** Pass this for something that has happened, in place of `near`: when the work began, or null if that is not known. */
    workStartAt?: Maybe<Date>;
    /** Set this for an upper limit, such as "Latest start". A day without a time then means its last moment, not its first. */
    isUpperLimit?: boolean;
    /** For an upper limit: the lower one. A day that is typed without a year is then not before it. */
    since?: Maybe<Date>;
    /** Set this if the form has proposed the first value. Its day then counts as not chosen yet. */
    isProposed?: boolean;
    /** Set this if the proposed time suits only the proposed day. On another day, the first typed time is read as in a blank field. */
    isProposedForDay?: boolean;
    /** If false, the day stays, and only the time can be changed. */
    allowDateChange?: boolean;
  };

/**
 * Takes a moment, as a day and a time in `timeZoneId`. If the user picks another day, the time stays. If they type a time, it
 * finds its own day: that of `near`, or of the same night, or the first one after `startAt`. But a day that the user has chosen
 * stays.
 */
export function DateTimeInput(props: DateTimeInputProps) {
  const { label, value, onChange, onCommit, timeZoneId, increment, size } = props;
  const { allowDateChange = true, isUpperLimit, startAt, workStartAt } = props;
  const clock = useService(Clock);
  const [isDayPicked, setIsDayPicked] = useState(!allowDateChange);

  // If the user types a time while the day cannot be read, the time waits here for the day.
  const [unreadDay, setUnreadDay] = useState<{ over?: number; time?: Date }>();
  const waiting = unreadDay?.over === value?.getTime() ? unreadDay : undefined;
  const time = value ?? waiting?.time;

  // A time that nobody has typed. It came with the form or with a picked day. The first typed time is read as if the field were
  // blank.
  const [assumedTime, setAssumedTime] = useState(props.isProposed || props.isProposedForDay ? value : null);
  const isTimeAssumed =
    (isDayPicked || !props.isProposedForDay) &&
    formatInZone(value, 'HH:mm', timeZoneId) === formatInZone(assumedTime, 'HH:mm', timeZoneId);

  const isCorrection = !!workStartAt && !!value && !isTimeAssumed;
  const near =
    'workStartAt' in props && props.isProposed
      ? amidWork(workStartAt, clock.now(), timeZoneId, value)
      : props.near;
  const context = isCorrection ? amidSameWork(value, workStartAt, timeZoneId) : { near, startAt };
  const onOwnDay = (at: Date) => onItsDay(at, context, timeZoneId);
  // Whether a typed time may change the day. If the present time would not have found this day by itself, somebody has chosen the
  // day.
  const isDayOpen =
    !value ||
    (!isDayPicked && (isTimeAssumed || isBefore(value, startAt) || isSameInstant(value, onOwnDay(value))));
  const readings = time ? repeatedReadings(time, timeZoneId) : [];

  function changeDay(day: string | null) {
    setIsDayPicked(day !== null);
    setUnreadDay(undefined);

    if (day) {
      const at = time ? withDay(time, day, timeZoneId) : timeOn(day);
      if (!time) setAssumedTime(at);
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
        isInitiallyOpen={props.isInitiallyOpen}
        tense={props.tense}
        since={props.since && dayOf(props.since, timeZoneId)}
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
          near={context.near}
          // Time off until "5" or "6" ends in the afternoon.
          firstBlankHour={isUpperLimit ? 7 : props.firstBlankHour}
          value={time}
          // A correction in the hour that the clocks repeat is read on its own day, because "1:15" over 1:20 AM CST is 1:15 AM CST.
          typedOn={
            isDayOpen && !waiting && (context.near ?? startAt) && readings.length < 2
              ? instantAt(ORDINARY_DAY, '12:00', timeZoneId)
              : undefined
          }
          since={startAt}
          isAssumed={isTimeAssumed || isCorrection}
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
