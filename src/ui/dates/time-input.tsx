import { useService } from '@core/services/use-service';
import { isNightTime } from '@lib/dates/day-parts';
import { formatInZone } from '@lib/dates/format-in-zone';
import { addHours, startOfMinute } from '@lib/dates/instant';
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
  /** The minutes that the up and down keys move. */
  increment?: number;
  /** The arrow keys start from this time in a blank field. By default, it is now. */
  blankValue?: Date;
  /**
   * The first position of the AM/PM switch in a blank field, and the half of the day for a typed 12. By default, the switch says
   * AM, but a 12 is noon, because work seldom starts at midnight.
   */
  blankMeridiem?: Meridiem;
  /** A blank field takes the first such time from here on, in the morning or after noon. */
  since?: Maybe<Date>;
  /** A time typed without AM or PM is the one that lies nearer to this, unless the present one was chosen otherwise. */
  near?: Maybe<Date>;
  /** The day on which a typed time is reported, if not that of the value. */
  typedOn?: Date;
  /** Nobody has chosen the value, so AM or PM is found as in a blank field. */
  isAssumed?: boolean;
  /** Called for an emptied field, which otherwise shows its time again. */
  onClear?: () => void;
}

const MERIDIEMS = [
  { value: 'AM', label: 'AM' },
  { value: 'PM', label: 'PM' },
] as const;

/** The time of day of an instant, as "hh:mm" with AM or PM in `timeZoneId`. */
export function TimeInput(props: TimeInputProps) {
  const { label, value, onChange, onCommit, timeZoneId: zone, increment = 5, size, isDisabled } = props;
  const { blankMeridiem, since, near, onClear } = props;
  const clock = useService(Clock);
  const held = useHeldText(props);
  const [chosenMeridiem, setChosenMeridiem] = useState<Meridiem>();
  const isFirstClick = useRef(false);

  const present = value ? meridiemOf(value, zone) : chosenMeridiem;
  const time = () => value ?? props.blankValue ?? startOfMinute(clock.now());

  function meridiemFor(text: string): Meridiem {
    if (present && present === chosenMeridiem) return present;

    const entry = parseTimeEntry(text, 'AM');
    const chosen = props.isAssumed ? null : value;

    if (near) {
      // Nobody is called at 2 AM for work that begins at 7, so "2" is after noon; but something may have happened then.
      const isByDay = !props.isAssumed && !isNightTime(near, zone);
      const nearest = (each: TimeEntry) =>
        meridiemAfter(addHours(near, isByDay && 'hour' in each && each.hour < 4 ? -3 : -6), each, zone);
      // Beside a plan of the afternoon, a truck that somebody has called at 7 AM comes at 7:30 AM, not PM.
      if (!chosen || nearest(halfDayEntry(chosen, zone)) === present) return nearest(entry);
    }

    const isTwelve = 'hour' in entry && entry.hour === 0;
    if (since && (!chosen || isTwelve)) return meridiemAfter(since, entry, zone);
    if (isTwelve && present !== 'PM' && !isNightTime(chosen, zone)) return blankMeridiem ?? 'PM';

    return present ?? blankMeridiem ?? 'AM';
  }

  const read = (text: string) => parseTimeEntry(text, meridiemFor(text));

  /** The switch shows at once how the text is read. */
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
              // Safari would put the caret into the text that the focus has just selected.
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
