import type { DayRange } from '@lib/dates/day-ranges';
import { Btn } from '@ui/buttons/btn';
import { Icon } from '@ui/icons/icon';
import { Field } from '@ui/inputs/field';
import type { InputProps } from '@ui/inputs/input-props';
import { SelectShell } from '@ui/selects/select-shell';
import { useState } from 'react';
import type { DayLimits } from './calendar-date';
import { DayOrRangeCalendar } from './day-or-range-calendar';
import { type DateRangeOption, describeDayRange, type OpenDayRange, spansDays } from './day-range';

interface Props extends InputProps<OpenDayRange, DayRange>, DayLimits {
  /** Presets, such as "Last 7 Days". */
  dateRangeOptions?: readonly DateRangeOption[];
  /**
   * A press in the calendar picks a single day, reported as a range from that day to itself. A switch lets the user pick ranges.
   */
  offersSingleDay?: boolean;
  blankLabel?: string;
  /** Opens the calendar as soon as the control appears. */
  isInitiallyOpen?: boolean;
  onClear?: () => void;
}

/** Lets the user choose the period of a list or a report: a preset, or any two days. It reports only complete ranges. */
export function DateRangeFilter(props: Props) {
  const { label, size, dateRangeOptions = [], blankLabel = 'All dates', onClear } = props;
  const value = props.value ?? { startOn: null, endOn: null };

  const preset = dateRangeOptions.find(
    ({ startOn, endOn }) => startOn === value.startOn && endOn === value.endOn,
  );
  const days = describeDayRange(value);
  const description = preset?.label ?? days;

  return (
    <Field {...props}>
      {(control) => (
        <SelectShell
          {...{ control, label, size, blankLabel }}
          isInitiallyOpen={props.isInitiallyOpen}
          isPanelWide
          icon={<Icon name="calendar" className="text-ink-subtle" />}
          display={
            description && (
              <span className="truncate">
                {description}
                {/* On paper, "Last 7 Days" would say nothing without the dates. */}
                {preset && <span className="hidden print:inline"> ({days})</span>}
              </span>
            )
          }
          onClear={description ? onClear : undefined}
        >
          {({ close }) => <Panel {...props} {...{ value, preset, close }} />}
        </SelectShell>
      )}
    </Field>
  );
}

interface PanelProps extends Props {
  value: OpenDayRange;
  preset: DateRangeOption | undefined;
  close: () => void;
}

function Panel(props: PanelProps) {
  const { label, value, min, max, preset, dateRangeOptions = [], offersSingleDay } = props;
  const [isRange, setIsRange] = useState(!offersSingleDay || !value.startOn || spansDays(value));

  function pick({ startOn, endOn }: DayRange) {
    props.close();
    props.onChange({ startOn, endOn });
    props.onCommit?.();
  }

  return (
    <div className="flex w-min max-sm:flex-col">
      {dateRangeOptions.length > 0 && (
        <div className="flex gap-0.5 p-2 max-sm:flex-wrap max-sm:border-b sm:max-h-84 sm:flex-col sm:overflow-y-auto sm:border-r">
          {dateRangeOptions.map((option) => (
            <Btn
              key={option.label}
              size="sm"
              {...(option === preset ? { tone: 'accent' } : { variant: 'ghost' })}
              aria-pressed={option === preset}
              className="shrink-0 sm:justify-start"
              onClick={() => pick(option)}
            >
              {option.label}
            </Btn>
          ))}
        </div>
      )}

      <div className="p-3">
        <DayOrRangeCalendar
          {...{ label, value, min, max, isRange }}
          onModeChange={offersSingleDay ? setIsRange : undefined}
          onPickDay={(day) => pick({ startOn: day, endOn: day })}
          onPickRange={pick}
        />
      </div>
    </div>
  );
}
