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
  /** Gives access to the ids in the address, and to the values of the other filters. */
  screen: FilterHost;
  /** In the "bar", each change reloads the list, so wait until the user stops typing. */
  place: 'bar' | 'form';
}

/** Describes one query parameter of a list. Its value is text. */
export interface Filter {
  /** By default, the filter's key in words. */
  label?: string;
  /** Use a function for a default that changes, such as a day. The client may stay open for days. */
  default?: string | ((screen: FilterHost) => string);
  /** Sets the default to today. */
  startsAtToday?: boolean;
  /** The first value on the search screen, if it differs from the list's. */
  searchDefault?: string;
  /** Leaves the filter out of the search screen, which does not change it either. */
  isBarOnly?: boolean;
  /** The name of the query parameter. By default, the filter's key with dashes. */
  as?: string;
  /** The parameter's name on the search screen, if it differs from the list's. */
  searchAs?: string;
  /** The key in the server's filter. By default, the filter's own key. With false, the route sends it itself. */
  sentAs?: string | false;
  /** Turns the text into the value for the server. */
  toServer?: (value: string) => unknown;
  /** A value that restricts nothing, such as "all". An empty text never restricts. */
  allValue?: string;
  isClearable?: boolean;
  /** Keeps the value in the address, but it neither shows nor counts as a filter. */
  isIgnored?: boolean;
  /** Set this for a lasting choice. The list does not count as filtered by it, and "Reset" does not change it. */
  isStanding?: boolean;
  /** Set this if the filter only hides rows that have loaded already. A change then loads nothing. */
  isLocal?: boolean;
  /** Shows the filter as a search box at the start of the bar, without a label. */
  isSearch?: boolean;
  /** Puts the filter at the start of the bar, and never folds it away. Use it for the period of a report. */
  isLeading?: boolean;
  /** Gives the filter a whole row on a phone, because half of a range of days would mislead. */
  isWhole?: boolean;
  /** Prints the filter even if it is blank. Use it if a blank value restricts the list too, for example to today. */
  isAlwaysOnPaper?: boolean;
  /** A second parameter that the same control changes, such as the end of a range. */
  companion?: string;
  /** Draws the filter's control. If it returns nothing, the filter is not offered. */
  input?: (props: FilterInputProps, context: FilterContext) => ReactNode;
  /** Returns the text of the chip, for a filter without a control. */
  title?: (value: string) => ReactNode;
}
