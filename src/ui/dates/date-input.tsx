import { isValidIsoDate } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { commitEvents } from '@ui/inputs/commit-events';
import { CONTROL, controlBox } from '@ui/inputs/control-styles';
import { Field } from '@ui/inputs/field';
import type { ClearableProps } from '@ui/inputs/input-props';
import { useHeldText } from '@ui/inputs/use-held-text';
import { CalendarButton } from './calendar-button';
import { dayProblem, type DayLimits } from './calendar-date';
import { DayCalendar } from './day-calendar';

export type DateInputProps = ClearableProps<string> & DayLimits;

/** A day as "YYYY-MM-DD", typed or picked. Only a complete, real date is ever reported; other text is an error. */
export function DateInput(props: DateInputProps) {
  const { label, value, onChange, onCommit, min, max } = props;
  const held = useHeldText(props);
  const text = held.text ?? value ?? '';

  function type(typed: string) {
    const day = typed.trim();
    const problem = day ? dayProblem(day, props) : undefined;
    if (!day || problem) return held.hold(typed, problem);

    held.drop();
    onChange(day);
  }

  function commit() {
    if (!held.finish()) return;

    if (held.text !== undefined && props.isClearable) props.onChange(null);
    onCommit?.();
  }

  return (
    <Field {...props} error={held.error}>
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
          {isValidIsoDate(text) && (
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
