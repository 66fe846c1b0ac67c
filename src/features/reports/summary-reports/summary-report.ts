import type { App } from '@core/services/app';
import type { RecordName } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { labelIn } from '@features/reports/shift-analytics/levels';
import type { DayRange } from '@lib/dates/day-ranges';
import { groupToMap } from '@lib/lists/group-by';
import type { NumberFormat } from '@lib/numbers/format-number';
import { sum } from '@lib/numbers/statistics';
import { underscore } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import { lookUp } from '@lib/values/objects';
import { figureIn, nameIn, type SummaryRow, type SummaryTable } from '@records/summaries/summary-table';
import type { FilterInputProps } from '@ui/filters/filter';
import type { IconSource } from '@ui/icons/icon';
import type { ReactNode } from 'react';

export type Filters = Readonly<Record<string, string | number | boolean>>;

export interface SummaryFilter {
  label: string;
  /**
   * Renders the input of the filter. `branchId` is the branch among the filters, which an administrator's report needs because
   * its address has none.
   */
  input: (props: FilterInputProps, branchId?: string) => ReactNode;
  /** The text before the value of a filter: "Planners" in "Planners: Ann, Bob". */
  heading?: string;
  /** The type of the records whose ids the value holds, joined by commas. */
  model?: RecordName;
  /** The kind of invented text that replaces the value while private information is hidden. */
  mask?: string;
  /** Returns a value in words. Needed only if the value is not clear by itself. */
  valueLabel?: (value: string) => string;
  /** A note below the input that says what the filter matches. */
  note?: string;
  /** Whether the filter offers records of a branch, and so needs to know the branch. */
  needsBranch?: boolean;
}

export interface Preset {
  label: string;
  /** The first and the last day, counted from today: -7 is a week ago. */
  startDateOffset: number;
  endDateOffset: number;
  groupBys: readonly string[];
  explicitMetrics?: readonly string[];
  sortBy?: string;
  filters?: Filters;
}

interface Measured extends DayRange {
  /** The levels by which the figures are grouped. Without them, the result is only the total. */
  groupBy?: readonly string[];
  filters: Filters;
}

/**
 * A report over one of the server's summaries. It says by what the user can group and filter the figures, and which metrics there
 * are.
 */
export interface SummaryReport {
  title: string;
  icon: IconSource;
  /** The keys of the levels and metrics are those in the page's address. */
  levels: Readonly<Record<string, string>>;
  metrics: Readonly<Record<string, { label: string; format: NumberFormat; isRevenue?: boolean }>>;
  headlines: readonly string[];
  filters: Readonly<Record<string, SummaryFilter>>;
  defaultFilters: Filters;
  presets: readonly Preset[];
  measure: (owner: { app: App }, request: Measured) => Flow<SummaryTable>;
}

/** Returns the column of a metric: `tons_sum` for `tonsSum`, as the address writes it. */
export const columnOf = (metric: string) => underscore(metric);

interface ChartData {
  labels: readonly string[];
  /** The lines of the chart. Each has a value for each label, or null. */
  series: readonly { label: string; values: readonly (number | null)[] }[];
}

/** Whether the branch plans a customer's jobs itself. */
export const SEGMENTS = { true: 'Internal', false: 'External' };

const VALUE_LABELS: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  dow: {
    0: 'Sunday',
    1: 'Monday',
    2: 'Tuesday',
    3: 'Wednesday',
    4: 'Thursday',
    5: 'Friday',
    6: 'Saturday',
  },
  is_customer_controlled_by_broker: SEGMENTS,
};

/** Returns a row's value in one level, as text for the user. */
export function levelLabel(row: SummaryRow, level: string): string {
  return lookUp(VALUE_LABELS[level] ?? {}, nameIn(row, level)) ?? labelIn(row, level);
}

const numericOrder = new Intl.Collator('en', { numeric: true });

interface ChartAxes {
  groupBy: string;
  /** The level for the horizontal axis. If the period contains New Year, it has the year before it: `['year', 'month']`. */
  xLevels: readonly string[];
  column: string;
}

/** Returns the lines of a chart: one for each value of `groupBy`. */
export function chartData(rows: readonly SummaryRow[], { groupBy, xLevels, column }: ChartAxes): ChartData {
  // Sorts by the values and not by their labels, so that Sunday comes before Monday.
  const labelByValue = (levels: readonly string[]) =>
    new Map(
      rows.map((row) => [
        valueIn(row, levels),
        joinPresent(
          levels.toReversed().map((level) => levelLabel(row, level)),
          ', ',
        ),
      ]),
    );
  const xLabels = [...labelByValue(xLevels)].toSorted(([a], [b]) => numericOrder.compare(a, b));
  // Two suppliers can each have a material of the same name. The chart has one line for both.
  const rowsOfPoints = groupToMap(rows, (row) =>
    JSON.stringify([nameIn(row, groupBy), valueIn(row, xLevels)]),
  );

  return {
    // Days stay as they are. The chart formats them itself, as short as it needs.
    labels: xLabels.map(([day, label]) => (xLevels[0] === 'date' ? day : label)),
    series: [...labelByValue([groupBy])].map(([name, label]) => ({
      label,
      values: xLabels.map(([x]) => totalOf(rowsOfPoints.get(JSON.stringify([name, x])), column)),
    })),
  };
}

/** Adds up a column. Returns null if no row has a figure, or if several have a percentage, because these cannot be added. */
function totalOf(rows: readonly SummaryRow[] | undefined, column: string): number | null {
  const figures = (rows ?? []).map((row) => figureIn(row, column)).filter((figure) => figure !== null);
  if (figures.length === 0 || (figures.length > 1 && column.endsWith('_pct'))) return null;

  return sum(figures);
}

const valueIn = (row: SummaryRow, levels: readonly string[]) =>
  levels.map((level) => nameIn(row, level)).join(' ');
