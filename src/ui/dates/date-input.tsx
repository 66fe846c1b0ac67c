import { type Day, isValidIsoDate } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { type DayTense, parseDay } from '@lib/dates/typed-day';
import type { Maybe } from '@lib/values/presence';
import { commitEvents } from '@ui/inputs/commit-events';
import { CONTROL, controlBox } from '@ui/inputs/control-styles';
import { Field } from '@ui/inputs/field';
import type { ClearableProps } from '@ui/inputs/input-props';
import { useHeldText } from '@ui/inputs/use-held-text';
import { cn } from '@ui/theme/cn';
import { CalendarButton } from './calendar-button';
import { dayProblem, type DayLimits } from './calendar-date';
import { DayCalendar } from './day-calendar';
import { useReadersToday } from './use-today';

export type DateInputProps = ClearableProps<string> &
  DayLimits & {
    /** Opens the calendar as soon as the input appears. */
    isInitiallyOpen?: boolean;
    /** The year of a day that is typed without one. For example, an expiry has "future". */
    tense?: DayTense;
    /** For the last day of a range: the first one. A day that is typed without a year is then not before it. */
    since?: Maybe<Day>;
  };

/**
 * Takes a day as "YYYY-MM-DD", which the user picks, or types in any usual form. It reports only complete, real dates. Any other
 * text is an error.
 */
export function DateInput(props: DateInputProps) {
  const { label, value, onChange, onCommit, min, max, tense, since } = props;
  const today = useReadersToday();
  const held = useHeldText(props);
  const text = held.text ?? value ?? '';

  const read = (typed: string) => parseDay(typed, today, tense, since);

  /** Somebody who has typed "12/1" may go on to "12/15". So until they leave the field, only a complete date is reported. */
  function type(typed: string) {
    const problem = typed.trim() ? dayProblem(read(typed), props) : undefined;
    if (problem || !isValidIsoDate(typed)) return held.hold(typed, problem);

    held.drop();
    onChange(typed);
  }

  function commit() {
    if (!held.finish()) return;

    const day = held.text && read(held.text);
    if (day) onChange(day);
    else if (held.text !== undefined && props.isClearable) props.onChange(null);
    onCommit?.();
  }

  return (
    <Field {...props} error={held.error}>
      {(control) => (
        <div className={controlBox(props.size, 'relative')}>
          <input
            {...control}
            {...commitEvents(commit)}
            placeholder="Choose a day"
            autoComplete="off"
            // The field holds "2026-12-31", but shows "Dec 31, 2026" until the user types.
            className={cn(CONTROL, 'peer pr-0', isValidIsoDate(text) && 'not-focus:text-transparent')}
            value={text}
            onChange={(event) => type(event.target.value)}
          />
          {isValidIsoDate(text) && (
            <>
              {/* If there is no room for the year, it wraps onto a second line, which is hidden. */}
              <span
                aria-hidden
                className="pointer-events-none absolute top-1/2 right-8 left-2.5 flex h-lh -translate-y-1/2 flex-wrap overflow-hidden whitespace-nowrap peer-focus:hidden touch:right-10"
              >
                <span>{formatDay(text, 'ddd, MMM D')}</span>
                <span>{formatDay(text, ', YYYY')}</span>
              </span>
              <span aria-hidden className="hidden text-xs text-ink-subtle peer-focus:inline">
                {formatDay(text, 'ddd')}
              </span>
            </>
          )}
          <CalendarButton isDisabled={props.isDisabled} isInitiallyOpen={props.isInitiallyOpen}>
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
