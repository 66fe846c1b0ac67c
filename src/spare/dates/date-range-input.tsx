import { sleep } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { DATE_FORMAT, isValidIsoDate, validDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { CalendarButton } from '@ui/dates/calendar-button';
import { dayProblem } from '@ui/dates/calendar-date';
import { DayOrRangeCalendar } from '@ui/dates/day-or-range-calendar';
import { type OpenDayRange, spansDays } from '@ui/dates/day-range';
import { commitEvents } from '@ui/inputs/commit-events';
import { CONTROL, controlBox } from '@ui/inputs/control-styles';
import { Field } from '@ui/inputs/field';
import type { InputProps } from '@ui/inputs/input-props';
import { useHeldText } from '@ui/inputs/use-held-text';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

interface Props extends InputProps<OpenDayRange, { startOn: string | null; endOn: string | null }> {
  /** Fixes the mode. Without it the value decides, and the user can switch in the calendar. */
  isRange?: boolean;
}

const TYPING_PAUSE_MS = 1000;
const RANGE_ARROW = ' → ';
const RANGE_FORM = `${DATE_FORMAT}${RANGE_ARROW}${DATE_FORMAT}`;

/** Reads a range from a text with two days and an arrow between them. */
function parseDayRange(text: string): DayRange | undefined {
  const [startOn = '', endOn = '', ...rest] = text.split(RANGE_ARROW);
  const isRange = rest.length === 0 && isValidIsoDate(startOn) && isValidIsoDate(endOn) && startOn <= endOn;

  return isRange ? { startOn, endOn } : undefined;
}

/** One day or a range of days, typed or picked. A single day is reported with a null `endOn`. */
export const DateRangeInput = observer(function DateRangeInput(props: Props) {
  const { label, onChange, onCommit } = props;
  const range = props.value ?? { startOn: null, endOn: null };
  const held = useHeldText(props);
  const [chosenMode, setChosenMode] = useState<boolean>();

  const isRange = props.isRange ?? chosenMode ?? spansDays(range);
  const shown = isRange ? `${range.startOn}${RANGE_ARROW}${range.endOn ?? ''}` : range.startOn;

  function problemOf(text: string) {
    if (text === '') return undefined;
    if (!isRange) return dayProblem(validDay(text));

    return parseDayRange(text) ? undefined : `Enter the dates as ${RANGE_FORM}, the earlier one first`;
  }

  function report(text: string) {
    const single = text === '' || isValidIsoDate(text) ? { startOn: text || null, endOn: null } : undefined;
    const typed = isRange ? parseDayRange(text) : single;
    if (!typed) return;

    held.drop();
    onChange(typed);
  }

  const typingTask = useTask({ policy: 'restartable' }, function* (text: string) {
    yield* sleep(TYPING_PAUSE_MS);
    report(text);
  });

  function commit() {
    typingTask.cancelAll();
    if (!held.finish()) return;

    if (held.text !== undefined) report(held.text);
    onCommit?.();
  }

  function calendar(close: () => void) {
    const finish: Props['onChange'] = (picked) => {
      close();
      held.drop();
      setChosenMode(undefined);
      onChange(picked);
      onCommit?.();
    };

    return (
      <DayOrRangeCalendar
        {...{ label, isRange }}
        value={range}
        onModeChange={props.isRange === undefined ? setChosenMode : undefined}
        onPickDay={(startOn) => finish({ startOn, endOn: null })}
        onPickRange={finish}
        onPickStart={(startOn) => {
          setChosenMode(true);
          onChange({ startOn, endOn: null });
        }}
      />
    );
  }

  return (
    <Field {...props} error={held.error}>
      {(control) => (
        <div className={controlBox(props.size)}>
          <input
            {...control}
            {...commitEvents(commit)}
            placeholder={isRange ? RANGE_FORM : DATE_FORMAT}
            autoComplete="off"
            className={`${CONTROL} pr-0`}
            value={held.text ?? ((range.startOn && shown) || '')}
            onChange={(event) => {
              held.hold(event.target.value, problemOf(event.target.value));
              typingTask.start(event.target.value);
            }}
          />
          <CalendarButton isDisabled={props.isDisabled}>{calendar}</CalendarButton>
        </div>
      )}
    </Field>
  );
});
