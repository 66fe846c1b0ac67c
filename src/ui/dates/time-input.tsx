import { useService } from '@core/services/use-service';
import { isBefore } from '@lib/dates/compare-dates';
import { dayOf } from '@lib/dates/day';
import { formatInZone } from '@lib/dates/format-in-zone';
import { addHours, inZone, startOfMinute } from '@lib/dates/instant';
import { buildNewTime } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import { clamp } from '@lib/numbers/arithmetic';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { commitOnLeave } from '@ui/inputs/commit-events';
import { CONTROL, controlBox } from '@ui/inputs/control-styles';
import { Field } from '@ui/inputs/field';
import type { InputProps } from '@ui/inputs/input-props';
import { useHeldText } from '@ui/inputs/use-held-text';
import { type KeyboardEvent, useRef, useState } from 'react';
import {
  type Meridiem,
  meridiemFrom,
  meridiemOf,
  parseTimeEntry,
  steppedTime,
  withMeridiem,
} from './time-entry';

export interface TimeInputProps extends InputProps<Date> {
  timeZoneId: Zone;
  /** How many minutes the up and down keys change. */
  increment?: number;
  /** The arrow keys start from this time in a blank field. By default, it is now. */
  blankValue?: Date;
  /** The first hour that a time without AM or PM can mean in a blank field. By default, 5, so "4:30" is in the afternoon. */
  firstBlankHour?: number;
  /** If this is an end, its start. A time without AM or PM is then the first one after it. */
  since?: Maybe<Date>;
  /** The time of something that happens at about the same time. It tells AM from PM in a blank field. */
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

/** Takes the time of day of a moment, as "hh:mm" with AM or PM in `timeZoneId`. */
export function TimeInput(props: TimeInputProps) {
  const { label, value, onChange, onCommit, timeZoneId: zone, increment = 5, size, isDisabled } = props;
  const { firstBlankHour = 5, near, since, onClear } = props;
  const clock = useService(Clock);
  const held = useHeldText(props);
  const [chosenMeridiem, setChosenMeridiem] = useState<Meridiem>();
  const isFirstClick = useRef(false);

  const present = value ? meridiemOf(value, zone) : chosenMeridiem;
  const time = () => value ?? props.blankValue ?? startOfMinute(clock.now());

  /** Returns the first hour that a text without AM or PM can mean. The eleven hours after it can be meant, too. */
  function firstHour(): number {
    const hourOf = (at: Date) => inZone(at, zone).hour + inZone(at, zone).minute / 60;
    const replaced = props.isAssumed ? null : value;
    // The user has picked a later day. What began on Monday at 3 PM then ends on Tuesday at "7" in the morning.
    if (props.isAssumed && since && value && dayOf(since, zone) < dayOf(value, zone))
      return isBefore(addHours(since, 12), value) ? firstBlankHour : 0;

    // An end comes at least a minute after its start, on the same day or in the same night: work from 7 AM until "7" ends at 7 PM.
    // What was to take hours takes two at least.
    if (since && !isBefore(addHours(since, 14), value))
      return hourOf(since) + (isBefore(addHours(since, 4), replaced) ? 2 : 1 / 60);

    const known = replaced ?? near;
    if (!known) return firstBlankHour;

    const hour = hourOf(known);
    // A time by day stays by day: 1 PM that is changed to "7" is 7 AM, unless the work now begins in the evening. In the evening,
    // some change 6 PM to 2 PM.
    const firstLateHour = near && hourOf(near) >= 17 ? 11 : 17;
    const first = !replaced ? hour - 3 : hour < firstLateHour ? Math.min(hour - 3, 6) : hour - 5;
    return near ? first : clamp(first, 0, 12);
  }

  function meridiemFor(text: string): Meridiem {
    if (present && present === chosenMeridiem) return present;

    return meridiemFrom(firstHour(), parseTimeEntry(text, 'AM'));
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
              onBlur={() => commitOnLeave(commit)}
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
