import type { App } from '@core/services/app';
import type { RecordName } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { labelIn } from '@features/reports/shift-analytics/levels';
import type { DayRange } from '@lib/dates/day-ranges';
import type { NumberFormat } from '@lib/numbers/format-number';
import { underscore } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import { lookUp } from '@lib/values/objects';
import { isBlank } from '@lib/values/presence';
import { nameIn, type SummaryRow, type SummaryTable } from '@records/summaries/summary-table';
import type { FilterInputProps } from '@ui/filters/filter';
import type { IconSource } from '@ui/icons/icon';
import type { ReactNode } from 'react';

export type Filters = Readonly<Record<string, string | number | boolean>>;

export interface SummaryFilter {
  label: string;
  /** An administrator's report lies in no branch, so it is told the one that its filters name. */
  input: (props: FilterInputProps, branchId?: string) => ReactNode;
  /** The text before the value of a filter: "Planners" in "Planners: Ann, Bob". */
  heading?: string;
  /** For a value that holds ids, joined by commas. */
  model?: RecordName;
  /** The kind of fake that stands for the value while private information is hidden. */
  mask?: string;
  /** For any other value that does not speak for itself. */
  valueLabel?: (value: string) => string;
  /** Explains what the filter matches, while it is being added. */
  note?: string;
  /** The filter's choices are a branch's. */
  needsBranch?: boolean;
}

export interface Preset {
  label: string;
  /** In days from today. */
  startDateOffset: number;
  endDateOffset: number;
  groupBys: readonly string[];
  explicitMetrics?: readonly string[];
  sortBy?: string;
  filters?: Filters;
}

interface Measured extends DayRange {
  /** Without levels, the result is the total only. */
  groupBy?: readonly string[];
  filters: Filters;
}

/** A pivot table over one of the server's summaries: what it can be grouped by, and what it can show and leave out. */
export interface SummaryReport {
  title: string;
  icon: IconSource;
  /** The names of the groupings and of the metrics are as in the address. */
  levels: Readonly<Record<string, string>>;
  metrics: Readonly<Record<string, { label: string; format: NumberFormat; isRevenue?: boolean }>>;
  headlines: readonly string[];
  filters: Readonly<Record<string, SummaryFilter>>;
  defaultFilters: Filters;
  presets: readonly Preset[];
  measure: (owner: { app: App }, request: Measured) => Flow<SummaryTable>;
}

/** A metric is called `tonsSum` in the address, and its column `tons_sum`. */
export const columnOf = (metric: string) => underscore(metric);

interface ChartData {
  labels: readonly string[];
  /** A series has a value for each label, or null. */
  series: readonly { label: string; values: readonly (number | null)[] }[];
}

/** Whether a branch has a customer's plans in its own hands. */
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

/** A row's value in one level, as people read it. */
export function levelLabel(row: SummaryRow, level: string): string {
  return lookUp(VALUE_LABELS[level] ?? {}, nameIn(row, level)) ?? labelIn(row, level);
}

const numericOrder = new Intl.Collator('en', { numeric: true });

interface ChartAxes {
  groupBy: string;
  /** A single level, or the year and a part of it, such as its months. */
  xLevels: readonly string[];
  column: string;
}

/** A line for each value of one level, over the values of others. */
export function chartData(rows: readonly SummaryRow[], { groupBy, xLevels, column }: ChartAxes): ChartData {
  // Ordered by their values: Sunday comes before Monday.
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
  const cells = new Map(
    rows.map((row) => [JSON.stringify([nameIn(row, groupBy), valueIn(row, xLevels)]), row[column]]),
  );

  return {
    // The chart writes days itself, as briefly as there is room for.
    labels: xLabels.map(([day, label]) => (xLevels[0] === 'date' ? day : label)),
    series: [...labelByValue([groupBy])].map(([name, label]) => ({
      label,
      values: xLabels.map(([x]) => {
        const cell = cells.get(JSON.stringify([name, x]));
        return isBlank(cell) ? null : Number(cell);
      }),
    })),
  };
}

const valueIn = (row: SummaryRow, levels: readonly string[]) =>
  levels.map((level) => nameIn(row, level)).join(' ');
