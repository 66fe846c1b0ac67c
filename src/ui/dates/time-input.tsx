import { useService } from '@core/services/use-service';
import { isBefore } from '@lib/dates/compare-dates';
import { isNightTime } from '@lib/dates/day-parts';
import { formatInZone } from '@lib/dates/format-in-zone';
import { addHours, inZone, startOfMinute } from '@lib/dates/instant';
import { buildNewTime } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { CONTROL, controlBox } from '@ui/inputs/control-styles';
import { Field } from '@ui/inputs/field';
import type { InputProps } from '@ui/inputs/input-props';
import { useHeldText } from '@ui/inputs/use-held-text';
import { type KeyboardEvent, useRef, useState } from 'react';
import {
  halfDayEntry,
  type Meridiem,
  meridiemAfter,
  meridiemOf,
  parseTimeEntry,
  steppedTime,
  type TimeEntry,
  withMeridiem,
} from './time-entry';

export interface TimeInputProps extends InputProps<Date> {
  timeZoneId: Zone;
  /** How many minutes the up and down keys change. */
  increment?: number;
  /** The arrow keys start from this time in a blank field. By default, it is now. */
  blankValue?: Date;
  /**
   * The first position of the AM/PM switch in a blank field. It also decides whether a typed 12 is noon. By default, the switch
   * says AM, but 12 is noon, because work seldom starts at midnight.
   */
  blankMeridiem?: Meridiem;
  /** A time typed into a blank field is the first such time after this one, in the AM or the PM. */
  since?: Maybe<Date>;
  /**
   * A time typed without AM or PM is the one nearer to this time, unless the user has chosen the other half of the day before. By
   * default, this is the present value, if that is between 4 AM and 6 PM.
   */
  near?: Maybe<Date>;
  /** The day of a typed time, if it is not that of the value. */
  typedOn?: Date;
  /** Set this if nobody has chosen the value. AM or PM is then found as in a blank field. */
  isAssumed?: boolean;
  /** Called when the user empties the field. Without it, the old time returns. */
  onClear?: () => void;
}

const MERIDIEMS = [
  { value: 'AM', label: 'AM' },
  { value: 'PM', label: 'PM' },
] as const;

/** Hardly anybody works for longer. But rain often ends a day after two to four hours, and its planned end is then typed over. */
const LONGEST_WORK_HOURS = 14;

/** Whether the times near this one are on its own day. At night, the nearer of two could be on another day. */
function isAmidDay(time: Maybe<Date>, zone: Zone): boolean {
  const hour = time ? inZone(time, zone).hour : 0;
  return hour >= 4 && hour < 18;
}

/** Takes the time of day of a moment, as "hh:mm" with AM or PM in `timeZoneId`. */
export function TimeInput(props: TimeInputProps) {
  const { label, value, onChange, onCommit, timeZoneId: zone, increment = 5, size, isDisabled } = props;
  const { blankMeridiem, since, onClear } = props;
  const clock = useService(Clock);
  const held = useHeldText(props);
  const [chosenMeridiem, setChosenMeridiem] = useState<Meridiem>();
  const isFirstClick = useRef(false);

  // If a plan is put off from 11 AM to "1", it starts at 1 PM. So if nothing else tells AM from PM, a time is near the one that it
  // replaces.
  const near = props.near ?? (since || blankMeridiem || !isAmidDay(value, zone) ? null : value);

  const present = value ? meridiemOf(value, zone) : chosenMeridiem;
  const time = () => value ?? props.blankValue ?? startOfMinute(clock.now());

  function meridiemFor(text: string): Meridiem {
    if (present && present === chosenMeridiem) return present;

    const entry = parseTimeEntry(text, 'AM');
    const chosen = props.isAssumed ? null : value;

    if (near) {
      // If work begins at 7 AM, nobody is asked to come at 2 AM. So "2" means 2 PM. And if it begins at 5 AM, nobody comes on the
      // evening before. But something that has happened may have happened at any time.
      const isByDay = !props.isAssumed && !isNightTime(near, zone);
      const mostHoursBefore = isByDay ? Math.min(6, inZone(near, zone).hour) : 6;
      const nearest = (each: TimeEntry) => {
        const hoursBefore = isByDay && 'hour' in each && each.hour < 4 ? 3 : mostHoursBefore;
        return meridiemAfter(addHours(near, -hoursBefore), each, zone);
      };
      // The work starts in the afternoon, but somebody has called a truck at 7 AM. If they change that to "7:30", they mean AM.
      if (!chosen || nearest(halfDayEntry(chosen, zone)) === present) return nearest(entry);
    }

    const isTwelve = 'hour' in entry && entry.hour === 0;
    if (since) {
      const first = meridiemAfter(since, entry, zone);
      // A chosen end keeps its half of the day: over 6:30 PM, "7:15" is in the evening. But if work from 7 AM was to end at 8 AM,
      // "3:30" is 3:30 PM, because nobody works for 20 hours.
      const isEndOfWork = isBefore(chosen, addHours(since, LONGEST_WORK_HOURS));
      const isOtherTooLate = meridiemAfter(addHours(since, LONGEST_WORK_HOURS - 12), entry, zone) === first;
      if (!chosen || isTwelve || (isEndOfWork && isOtherTooLate)) return first;
    }
    if (isTwelve && present !== 'PM' && !isNightTime(chosen, zone)) return blankMeridiem ?? 'PM';

    return present ?? blankMeridiem ?? 'AM';
  }

  const read = (text: string) => parseTimeEntry(text, meridiemFor(text));

  /** The switch beside the field shows at once whether a typed time is read as AM or PM. */
  function shownMeridiem(): Meridiem {
    const entry = held.text ? read(held.text) : undefined;
    if (entry && 'hour' in entry) return entry.hour < 12 ? 'AM' : 'PM';

    return present ?? meridiemFor('');
  }

  function type(text: string) {
    const entry = read(text);
    held.hold(text, text.trim() && 'problem' in entry ? entry.problem : undefined);
  }

  function timeIn(text: string): Date | undefined {
    const entry = read(text);
    return 'hour' in entry ? buildNewTime(props.typedOn ?? time(), zone, entry) : undefined;
  }

  function take(text: string) {
    if (!text.trim()) return onClear?.();

    const typed = timeIn(text);
    if (typed) onChange(typed);
  }

  function commit() {
    if (!held.finish()) return;

    if (held.text !== undefined) take(held.text);
    onCommit?.();
  }

  function onKeyDown(event: KeyboardEvent) {
    if (event.key === 'Enter') {
      commit();
    } else if (event.key === 'ArrowUp' || event.key === 'ArrowDown') {
      event.preventDefault();

      const from = (held.text && timeIn(held.text)) || time();
      held.drop();
      onChange(steppedTime(from, event.key === 'ArrowUp' ? 1 : -1, increment, zone));
    }
  }

  function chooseMeridiem(chosen: Meridiem) {
    setChosenMeridiem(chosen);
    if (!value) return;

    onChange(withMeridiem(value, chosen, zone));
    onCommit?.();
  }

  return (
    <Field {...props} error={held.error}>
      {(control) => (
        <div className="flex items-start gap-1.5">
          <div className={controlBox(size, 'w-18 shrink-0 touch:w-20')}>
            <input
              {...control}
              placeholder="hh:mm"
              autoComplete="off"
              className={`${CONTROL} px-1 text-center`}
              value={held.text ?? formatInZone(value, 'hh:mm', zone)}
              onChange={(event) => type(event.target.value)}
              onMouseDown={({ currentTarget }) => {
                isFirstClick.current = document.activeElement !== currentTarget;
              }}
              onFocus={(event) => event.target.select()}
              // The focus has just selected the text. Safari would undo that, and put the caret into it.
              onMouseUp={(event) => isFirstClick.current && event.preventDefault()}
              onBlur={commit}
              onKeyDown={onKeyDown}
            />
          </div>
          <BtnGrp
            {...{ size, isDisabled }}
            aria-label={`${label}: AM or PM`}
            className="shrink-0 flex-nowrap"
            options={MERIDIEMS}
            selected={shownMeridiem()}
            onSelect={chooseMeridiem}
          />
        </div>
      )}
    </Field>
  );
}
