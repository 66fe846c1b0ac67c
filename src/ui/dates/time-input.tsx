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
import { type Meridiem, meridiemOf, parseTimeEntry, steppedTime, withMeridiem } from './time-entry';

export interface TimeInputProps extends InputProps<Date> {
  timeZoneId: string;
  /** The minutes that the up and down keys move. */
  increment?: number;
}

const MERIDIEMS = [
  { value: 'AM', label: 'AM' },
  { value: 'PM', label: 'PM' },
] as const;

/** The time of day of an instant, as "hh:mm" with AM or PM in `timeZoneId`. Without a value it starts from today. */
export function TimeInput(props: TimeInputProps) {
  const { label, value, onChange, onCommit, timeZoneId: zone, increment = 5, size, isDisabled } = props;
  const flashMessages = useService(FlashMessages);
  const clock = useService(Clock);
  const [draft, setDraft] = useState<string | null>(null);
  const [meridiemWhileBlank, setMeridiemWhileBlank] = useState<Meridiem>('AM');

  const meridiem = value ? meridiemOf(value, zone) : meridiemWhileBlank;
  const time = () => value ?? startOfMinute(clock.now());

  function commit() {
    if (draft?.trim()) {
      const entry = parseTimeEntry(draft, meridiem);

      if ('problem' in entry) flashMessages.warning(entry.problem);
      else onChange(buildNewTime(time(), zone, entry));
    }

    setDraft(null);
    onCommit?.();
  }

  function onKeyDown(event: KeyboardEvent) {
    if (event.key === 'Enter') {
      // A form must not be sent with the old time when the typed one was refused.
      if (draft && 'problem' in parseTimeEntry(draft, meridiem)) event.preventDefault();
      commit();
    } else if (event.key === 'ArrowUp' || event.key === 'ArrowDown') {
      event.preventDefault();
      setDraft(null);
      onChange(steppedTime(time(), event.key === 'ArrowUp' ? 1 : -1, increment, zone));
    }
  }

  function chooseMeridiem(chosen: Meridiem) {
    setMeridiemWhileBlank(chosen);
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
