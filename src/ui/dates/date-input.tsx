import { formatDay } from '@lib/dates/format-in-zone';
import { commitEvents } from '@ui/inputs/commit-events';
import { CONTROL, controlBox } from '@ui/inputs/control-styles';
import { Field } from '@ui/inputs/field';
import type { ClearableProps } from '@ui/inputs/input-props';
import { useState } from 'react';
import { CalendarButton } from './calendar-button';
import { type DayLimits, isAllowedDay } from './calendar-date';
import { DayCalendar } from './day-calendar';

export type DateInputProps = ClearableProps<string> &
  DayLimits & {
    /** Leaving a text that is no date clears a clearable value, where it would otherwise bring the value back. */
    unsetsIfInvalid?: boolean;
  };

/** A day as "YYYY-MM-DD", typed or picked. Nothing but a complete, real date is ever reported. */
export function DateInput(props: DateInputProps) {
  const { label, value, onChange, onCommit, min, max } = props;
  const [draft, setDraft] = useState<string | null>(null);
  const text = draft ?? value ?? '';

  function type(typed: string) {
    const isDay = isAllowedDay(typed, props);

    setDraft(isDay ? null : typed);
    if (isDay) onChange(typed);
  }

  function commit() {
    const isUnset = draft !== null && (draft.trim() === '' || props.unsetsIfInvalid);
    if (isUnset && props.isClearable) props.onChange(null);

    setDraft(null);
    onCommit?.();
  }

  return (
    <Field {...props}>
      {(control) => (
        <div className={controlBox(props.size)}>
          <input
            {...control}
            {...commitEvents(commit)}
            placeholder="YYYY-MM-DD"
            autoComplete="off"
            className={`${CONTROL} pr-0`}
            value={text}
            onChange={(event) => type(event.target.value)}
          />
          {isAllowedDay(text, {}) && (
            <span aria-hidden className="text-xs text-ink-subtle">
              {formatDay(text, 'ddd')}
            </span>
          )}
          <CalendarButton isDisabled={props.isDisabled}>
            {(close) => (
              <DayCalendar
                {...{ label, value, min, max }}
                takesFocus
                onChange={(day) => {
                  close();
                  type(day);
                  onCommit?.();
                }}
              />
            )}
          </CalendarButton>
        </div>
      )}
    </Field>
  );
}
