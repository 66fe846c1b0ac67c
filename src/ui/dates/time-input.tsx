import { useService } from '@core/services/use-service';
import { formatInZone } from '@lib/dates/format-in-zone';
import { startOfMinute } from '@lib/dates/instant';
import { buildNewTime } from '@lib/dates/time-of-day';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { CONTROL, controlBox } from '@ui/inputs/control-styles';
import { Field } from '@ui/inputs/field';
import type { InputProps } from '@ui/inputs/input-props';
import { type KeyboardEvent, useState } from 'react';
import {
  type Meridiem,
  meridiemOf,
  parseTimeEntry,
  steppedTime,
  type TimeEntry,
  withMeridiem,
} from './time-entry';

export interface TimeInputProps extends InputProps<Date> {
  timeZoneId: string;
  /** The minutes that the up and down keys move. */
  increment?: number;
  /** Where a blank field starts from; now by default. */
  blankValue?: Date;
  /** Where the switch of a blank field stands until the user moves it; AM by default. */
  blankMeridiem?: Meridiem;
  /** Reads what was typed. Text for which it answers nothing is dropped without a word. */
  parse?: (text: string, meridiem: Meridiem) => TimeEntry | null;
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
  const { parse = parseTimeEntry, blankMeridiem = 'AM', onClear } = props;
  const flashMessages = useService(FlashMessages);
  const clock = useService(Clock);
  const [draft, setDraft] = useState<string | null>(null);
  const [chosenMeridiem, setChosenMeridiem] = useState<Meridiem>();

  const meridiem = value ? meridiemOf(value, zone) : (chosenMeridiem ?? blankMeridiem);
  const time = () => value ?? props.blankValue ?? startOfMinute(clock.now());

  /** Answers whether the text was accepted. */
  function take(text: string): boolean {
    if (!text.trim()) {
      onClear?.();
      return true;
    }

    const entry = parse(text, meridiem);
    if (!entry) return false;

    if ('problem' in entry) flashMessages.warning(entry.problem);
    else onChange(buildNewTime(time(), zone, entry));

    return !('problem' in entry);
  }

  function commit(): boolean {
    const isAccepted = draft === null || take(draft);

    setDraft(null);
    onCommit?.();
    return isAccepted;
  }

  function onKeyDown(event: KeyboardEvent) {
    if (event.key === 'Enter') {
      // A form must not be sent with the old time when the typed one was refused.
      if (!commit()) event.preventDefault();
    } else if (event.key === 'ArrowUp' || event.key === 'ArrowDown') {
      event.preventDefault();
      setDraft(null);
      onChange(steppedTime(time(), event.key === 'ArrowUp' ? 1 : -1, increment, zone));
    }
  }

  function chooseMeridiem(chosen: Meridiem) {
    setChosenMeridiem(chosen);
    if (!value) return;

    onChange(withMeridiem(value, chosen, zone));
    onCommit?.();
  }

  return (
    <Field {...props}>
      {(control) => (
        <div className="flex items-start gap-1.5">
          <div className={controlBox(size, 'w-18 shrink-0 touch:w-20')}>
            <input
              {...control}
              placeholder="hh:mm"
              autoComplete="off"
              className={`${CONTROL} px-1 text-center`}
              value={draft ?? formatInZone(value, 'hh:mm', zone)}
              onChange={(event) => setDraft(event.target.value)}
              onFocus={(event) => event.target.select()}
              onBlur={commit}
              onKeyDown={onKeyDown}
            />
          </div>
          <BtnGrp
            {...{ size, isDisabled }}
            aria-label={`${label}: AM or PM`}
            className="shrink-0 flex-nowrap"
            options={MERIDIEMS}
            selected={meridiem}
            onSelect={chooseMeridiem}
          />
        </div>
      )}
    </Field>
  );
}
