import type { Screen } from '@core/router/screen';
import type { ControlSize } from '@ui/inputs/input-props';
import type { ReactNode } from 'react';

/** The props of a filter's control. Pass them on to any input of the kit. */
export interface FilterInputProps {
  label: string;
  isLabelHidden: boolean;
  size: ControlSize;
  value: string;
  /** Null clears the filter. */
  onChange: (value: string | null) => void;
  isClearable: boolean;
  blankLabel: string;
}

/** The screen state as a filter's control sees it. */
export interface FilterHost extends Screen {
  filterValue(name: string): string;
  changeParam(name: string, value: string | null): void;
}

export interface FilterContext {
  /** For the ids in the address, and the values of the other filters. */
  screen: FilterHost;
  /** In the bar a change reloads the list, so typing waits for a pause. */
  place: 'bar' | 'form';
}

/** Describes one query parameter of a list. Its value is text. */
export interface Filter {
  /** The filter's name in words, unless given. */
  label?: string;
  default?: string;
  /** A day whose default is that on which the screen is first opened. */
  startsAtToday?: boolean;
  /** The first value on the search screen, if it differs from the list's. */
  searchDefault?: string;
  /** The search screen neither offers nor changes it. */
  isBarOnly?: boolean;
  /** The filter's name in the address, when that is not its own name with dashes. */
  as?: string;
  /** The filter's key in the server's filter, when that is not its own name; false leaves it to the route. */
  sentAs?: string | false;
  /** Returns the value for the server. */
  toServer?: (value: string) => unknown;
  /** The value that stands for no restriction, as the empty text always does. */
  allValue?: string;
  isClearable?: boolean;
  /** Kept in the address, but neither shown nor counted as a filter. */
  isIgnored?: boolean;
  /** A standing choice: it does not make the list count as filtered, and "Reset" leaves it alone. */
  isStanding?: boolean;
  /** Narrows the rows that are loaded already, so a change loads nothing. */
  isLocal?: boolean;
  /** Leads the bar as a search box, without a caption. */
  isSearch?: boolean;
  /** Stands where a search box would, and is never folded away: a report's period. */
  isLeading?: boolean;
  /** Has a row of its own on a phone, since half of its value would mislead: a range of days. */
  isWhole?: boolean;
  /** Restricts the list while it is blank too, as where a list opens on today, so paper names it. */
  isAlwaysOnPaper?: boolean;
  /** Another parameter that this filter's control edits too: the end of a range. */
  companion?: string;
  /** The filter's control. Where it returns nothing, the filter is not offered. */
  input?: (props: FilterInputProps, context: FilterContext) => ReactNode;
  /** Names the value on the chip of a filter that has no control. */
  title?: (value: string) => ReactNode;
}
