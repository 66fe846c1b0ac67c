import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Loadable } from '@core/tasks/loadable';
import { addDays, type Day, validDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { formatKey } from '@lib/labels/key-labels';
import { splitCommaList, without } from '@lib/lists/membership';
import { uniqBy } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { DateInput } from '@ui/dates/date-input';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import type { DateRangeOption } from '@ui/dates/day-range';
import { SearchInput } from '@ui/inputs/search-input';
import { TextInput } from '@ui/inputs/text-input';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import type { Option } from '@ui/selects/option';
import { Select, type SelectProps } from '@ui/selects/select';
import { ListedPages, useAllPages } from '@ui/states/listed-pages';
import { observer } from 'mobx-react-lite';
import { use } from 'react';
import type { Filter, FilterHost } from './filter';
import { RecordTitle } from './record-title';

const TYPING_PAUSE = 800;
const ALL = 'all';

/** If an option is only a key, such as a status, its label is made from it. */
type Choices = readonly (Option<string> | string)[];

interface ChoiceFilter extends Filter {
  options: Choices | ((screen: FilterHost) => Choices);
  /** Returns the load of the options, so that its failure shows. */
  loadedBy?: (screen: FilterHost) => Loadable<unknown>;
  /**
   * Set this if the options are what occurs in the rows, such as their people. Opening the filter then loads all pages of the
   * list. Put `ListedPages` around the `ListFilters`.
   */
  isOfRows?: boolean;
  /** The value then holds several options, separated by commas. */
  isMultiple?: boolean;
  /** Returns the label of a value that is no longer among the options. By default, the value in words, or "Selected" for an id. */
  selectedLabel?: (value: string) => string | undefined;
}

interface DayRangeFilter extends Filter {
  /** The name of the filter that holds the last day: declare that one with `filters.day()`. */
  end: string;
  /** Shown if no days are chosen. By default, "All dates". */
  blankLabel?: string;
  /** Use this instead of `blankLabel` if the list covers a certain period while no days are chosen. That period then shows. */
  blankDays?: (screen: FilterHost) => DateRangeOption;
  /** A first day without a last one then means only that day. A last day alone restricts nothing. */
  isLoneStartOneDay?: boolean;
  presets?: (screen: FilterHost) => readonly DateRangeOption[];
  offersSingleDay?: boolean;
  /** Adds buttons to the bar that go one day back or on, while the list shows a single day. */
  hasSteps?: boolean;
  /** Returns the days that a board shows, because a board always has some. They take precedence over the address. */
  daysOf?: (screen: FilterHost) => DayRange;
}

interface RecordFilter<Name extends RecordName> extends Filter {
  model: Name;
  attribute: keyof RecordOf<Name> & string;
}

interface TextFilter extends Filter {
  placeholder?: string;
  /** The list loads when the user has not typed for this many milliseconds. */
  typingPause?: number;
}

function text({ placeholder, typingPause = TYPING_PAUSE, ...filter }: TextFilter = {}): Filter {
  return {
    toServer: (value) => value.trim(),
    input: ({ label, value, onChange, size, isLabelHidden }, { place }) =>
      place === 'form' ? (
        <TextInput {...{ label, value, onChange, placeholder, isLabelHidden }} />
      ) : (
        <SearchInput
          {...{ label, value, size }}
          placeholder={placeholder ?? (filter.isSearch ? label : 'Any')}
          debounce={typingPause}
          onSearch={onChange}
        />
      ),
    ...filter,
  };
}

const SelectOfRows = observer(function SelectOfRows(props: SelectProps<string>) {
  const { isRunning, start } = useAllPages(use(ListedPages));

  return <Select<string> {...props} isLoading={isRunning} onOpen={start} />;
});

/** Returns the words of a key, such as "Pre Approved". An id, such as "17" or "Customer|1", has none. */
const wordsOf = (value: string) => (/^(\w+\|)?\d+$/.test(value) ? undefined : formatKey(value));

function choice({
  options: choices,
  loadedBy,
  isOfRows,
  isMultiple,
  selectedLabel = wordsOf,
  allValue = ALL,
  ...filter
}: ChoiceFilter): Filter {
  return {
    allValue,
    input(props, { screen }) {
      const options = (typeof choices === 'function' ? choices(screen) : choices)
        .map((option) => (typeof option === 'string' ? { value: option, label: formatKey(option) } : option))
        .filter(({ value }) => value !== allValue);

      const loading = loadedBy && loadingProps(loadedBy(screen));
      const SingleSelect = isOfRows ? SelectOfRows : Select<string>;

      return isMultiple ? (
        <MultiSelect
          {...props}
          {...loading}
          options={options}
          value={without(splitCommaList(props.value), allValue)}
          onChange={(values) => props.onChange(values.join(','))}
        />
      ) : (
        <SingleSelect
          {...props}
          {...loading}
          options={options}
          value={props.value === allValue ? null : props.value}
          selectedLabel={selectedLabel(props.value)}
        />
      );
    },
    ...filter,
  };
}

function day(filter: Filter = {}): Filter {
  return {
    toServer: (value) => validDay(value),
    input: (props) => <DateInput {...props} />,
    ...filter,
  };
}

function DaySteps({ day: shown, onStep }: { day: Maybe<Day>; onStep: (day: Day) => void }) {
  return (
    shown && (
      <>
        <Btn icon="chevron-left" aria-label="Previous day" onClick={() => onStep(addDays(shown, -1))} />
        <Btn icon="chevron-right" aria-label="Next day" onClick={() => onStep(addDays(shown, 1))} />
      </>
    )
  );
}

/** A `toServer` for the texts that the server wants in lower case. */
export function lowerCased(typed: string): string {
  return typed.trim().toLowerCase();
}

/** The usual kinds of filters. For any other, write a plain `Filter` with its own `input`. */
export const filters = {
  text,
  choice,
  day,

  /** The list's search box. */
  search: (filter: TextFilter = {}) => text({ isSearch: true, ...filter }),

  /** The address has "true", "false" or "all". The server gets a boolean. */
  yesNo: ({ yes = 'Yes', no = 'No', ...filter }: Filter & { yes?: string; no?: string } = {}) =>
    choice({
      options: [
        { value: 'true', label: yes },
        { value: 'false', label: no },
      ],
      toServer: (value) => value === 'true',
      ...filter,
    }),

  dayRange: ({
    end,
    presets,
    blankLabel,
    blankDays,
    isLoneStartOneDay,
    offersSingleDay = true,
    hasSteps,
    daysOf,
    ...filter
  }: DayRangeFilter) =>
    day({
      companion: end,
      isWhole: true,
      isAlwaysOnPaper: !!blankDays,
      isClearable: !daysOf,
      input({ value, onChange, isClearable, ...props }, { screen, place }) {
        function setRange(startOn: string | null, endOn: string | null) {
          // The last day comes first, because `onChange` tells the screen that the filter has its new value.
          screen.changeParam(end, endOn);
          onChange(startOn);
        }

        // Then a last day alone restricts nothing.
        const endOf = (startOn: string, endOn: string) =>
          isLoneStartOneDay ? startOn && (endOn || startOn) : endOn;

        const chosen = { startOn: value, endOn: endOf(value, screen.filterValue(end)) };
        const standing = chosen.startOn || chosen.endOn ? undefined : blankDays?.(screen);
        const offered = presets?.(screen) ?? [];

        const range = (
          <DateRangeFilter
            {...props}
            blankLabel={blankLabel ?? props.blankLabel}
            offersSingleDay={offersSingleDay}
            dateRangeOptions={standing ? uniqBy([...offered, standing], 'label') : offered}
            value={daysOf?.(screen) ?? standing ?? chosen}
            onChange={({ startOn, endOn }) => setRange(startOn, endOn)}
            onClear={isClearable && !standing ? () => setRange(null, null) : undefined}
          />
        );
        if (!hasSteps || place === 'form') return range;

        return (
          <div className="flex gap-1">
            <div className="min-w-0 flex-1">{range}</div>
            {chosen.startOn === chosen.endOn && (
              <DaySteps day={validDay(chosen.startOn)} onStep={(to) => setRange(to, to)} />
            )}
          </div>
        );
      },
      ...filter,
    }),

  /** The id of a record. Give a picker as `input`. Without one, the filter shows only as a chip, if a link has set it. */
  record: <Name extends RecordName>({ model, attribute, ...filter }: RecordFilter<Name>): Filter => ({
    title: (id) => <RecordTitle {...{ model, attribute, id }} />,
    ...filter,
  }),
};
