import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Loadable } from '@core/tasks/loadable';
import { validDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { formatKey } from '@lib/labels/key-labels';
import { splitCommaList, without } from '@lib/lists/membership';
import { uniqBy } from '@lib/lists/uniq';
import { DateInput } from '@ui/dates/date-input';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import type { DateRangeOption } from '@ui/dates/day-range';
import { SearchInput } from '@ui/inputs/search-input';
import { TextInput } from '@ui/inputs/text-input';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import type { Option } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import type { Filter, FilterHost } from './filter';
import { RecordTitle } from './record-title';

const TYPING_PAUSE = 800;
const ALL = 'all';

/** Plain texts, such as statuses, are labelled with their words. */
type Choices = readonly (Option<string> | string)[];

interface ChoiceFilter extends Filter {
  options: Choices | ((screen: FilterHost) => Choices);
  /** The load that brings the options, so that its failure shows. */
  loadedBy?: (screen: FilterHost) => Loadable<unknown>;
  /** The values are joined by commas. */
  isMultiple?: boolean;
  /** Names a chosen value that is no longer offered. By default, its key in words. */
  selectedLabel?: (value: string) => string;
}

interface DayRangeFilter extends Filter {
  /** The name of the filter that holds the last day: declare that one with `filters.day()`. */
  end: string;
  /** Shown if no days are chosen. By default, "All dates". */
  blankLabel?: string;
  /** The same, where it is a period with two ends. */
  blankDays?: (screen: FilterHost) => DateRangeOption;
  /** A first day without a last one stands for that day alone, and a last day alone for nothing. */
  isLoneStartOneDay?: boolean;
  presets?: (screen: FilterHost) => readonly DateRangeOption[];
  offersSingleDay?: boolean;
  /** Returns the days that a board shows, since it always has some. They win over the address. */
  daysOf?: (screen: FilterHost) => DayRange;
}

interface RecordFilter<Name extends RecordName> extends Filter {
  model: Name;
  attribute: keyof RecordOf<Name> & string;
}

interface TextFilter extends Filter {
  placeholder?: string;
  /** Milliseconds without typing after which the list loads. */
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

function choice({
  options: choices,
  loadedBy,
  isMultiple,
  selectedLabel = formatKey,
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

      return isMultiple ? (
        <MultiSelect
          {...props}
          {...loading}
          options={options}
          value={without(splitCommaList(props.value), allValue)}
          onChange={(values) => props.onChange(values.join(','))}
        />
      ) : (
        <Select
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

/** A `toServer` for the texts that the server wants in lower case. */
export function lowerCased(typed: string): string {
  return typed.trim().toLowerCase();
}

/** The kinds of filter. Any other is a plain `Filter` with an `input` of its own. */
export const filters = {
  text,
  choice,
  day,

  /** The list's search box. */
  search: (filter: TextFilter = {}) => text({ isSearch: true, ...filter }),

  /** "true", "false" or "all" in the address; a boolean for the server. */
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
    daysOf,
    ...filter
  }: DayRangeFilter) =>
    day({
      companion: end,
      isWhole: true,
      isAlwaysOnPaper: !!blankDays,
      isClearable: !daysOf,
      input({ value, onChange, isClearable, ...props }, { screen }) {
        function setRange(startOn: string | null, endOn: string | null) {
          onChange(startOn);
          screen.changeParam(end, endOn);
        }

        // There a last day alone restricts nothing either.
        const endOf = (startOn: string, endOn: string) =>
          isLoneStartOneDay ? startOn && (endOn || startOn) : endOn;

        const chosen = { startOn: value, endOn: endOf(value, screen.filterValue(end)) };
        const standing = chosen.startOn || chosen.endOn ? undefined : blankDays?.(screen);
        const offered = presets?.(screen) ?? [];

        return (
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
      },
      ...filter,
    }),

  /** A record's id. Give it a picker as `input`; without one it is a chip that shows when a link has set it. */
  record: <Name extends RecordName>({ model, attribute, ...filter }: RecordFilter<Name>): Filter => ({
    title: (id) => <RecordTitle {...{ model, attribute, id }} />,
    ...filter,
  }),
};
