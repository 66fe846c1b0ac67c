import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { ViewState } from '@core/views/view-state';
import type { TimeRange } from '@features/driver-movement/tracks/track';
import type { ColorName } from '@lib/colors/palette';
import { earliest, latest } from '@lib/dates/compare-dates';
import { addMinutes, wholeMinutesBetween } from '@lib/dates/instant';
import { toggled } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import type { LegendItem } from '@ui/charts/chart-legend';
import type { MonitorProps } from '../plan-monitor';
import { type Edge, type MarkedRange, resized } from './marked-range';

const MATERIAL_COLORS: ColorName[] = ['indigo', 'pink', 'yellow-dark', 'purple', 'green'];
const MARGIN_MINUTES = 15;

export const SERIES = [
  { key: 'planned', label: 'Planned', color: 'grey' },
  { key: 'projected', label: 'Projected', color: 'blue' },
  { key: 'trend', label: 'Trend', color: 'green' },
  { key: 'rate', label: 'Hourly rate', color: 'teal' },
  { key: 'cycles', label: 'Cycle minutes', color: 'purple' },
] as const satisfies LegendItem[];

export interface ChartProps extends MonitorProps {
  /** Only shows the chart. The user cannot select anything in it. */
  preventRangeSelection?: boolean;
}

export class ChartState extends ViewState<ChartProps> {
  /** The time at the pointer. Only the read-out may read it, so that a moving pointer redraws nothing else. */
  @tracked accessor mouseAt: Date | null = null;
  @tracked accessor selectedRange: MarkedRange | null = null;
  @tracked accessor isDragging = false;
  @tracked accessor hiddenMaterialIds: readonly string[] = [];
  @tracked accessor hiddenSeries: readonly string[] = ['trend', 'cycles'];

  #heldEdge: Edge | null = null;

  @cached get axis(): TimeRange {
    const { plan } = this.props;
    const times = compact([
      plan.startAt,
      plan.plannedEndAt,
      plan.transactions[0]?.transactionAt,
      plan.transactions.at(-1)?.transactionAt,
      plan.projectedTransactions.at(-1)?.transactionAt,
      plan.isLive && plan.lastRefreshedAt,
    ]);

    return {
      startAt: addMinutes(earliest(times) ?? plan.lastRefreshedAt, -MARGIN_MINUTES),
      endAt: addMinutes(latest(times) ?? plan.lastRefreshedAt, MARGIN_MINUTES),
    };
  }

  @cached get materials(): LegendItem[] {
    return uniq(this.props.plan.transactions.map(({ materialType }) => materialType)).map((type, index) => ({
      key: type?.id ?? '',
      label: type?.displayName ?? 'Unknown material',
      color: MATERIAL_COLORS[index % MATERIAL_COLORS.length] ?? 'blue',
    }));
  }

  readonly shows = (series: string): boolean => !this.hiddenSeries.includes(series);

  /** Shows or hides a series. The production rate and the cycle minutes share the right axis, so only one of them can show. */
  readonly toggleSeries = (series: string): void => {
    const rival = { rate: 'cycles', cycles: 'rate' }[series];

    this.hiddenSeries = uniq(compact([...toggled(this.hiddenSeries, series), !this.shows(series) && rival]));
  };

  /** Shows or hides a material. The first click hides all the others. If the user then hides the last one, all show again. */
  readonly toggleMaterial = (id: string): void => {
    const ids = this.materials.map(({ key }) => key);
    const hidden = toggled(this.hiddenMaterialIds.length === 0 ? ids : this.hiddenMaterialIds, id);

    this.hiddenMaterialIds = hidden.length === ids.length ? [] : hidden;
  };

  /** Selects the half hour before the last load. The user can then move its ends, also by touch or with the keyboard. */
  readonly markRecentRange = (): void => {
    const endAt = this.props.plan.transactions.at(-1)?.transactionAt ?? this.axis.endAt;

    this.selectedRange = { startAt: latest([addMinutes(endAt, -30), this.axis.startAt]) ?? endAt, endAt };
  };

  startDrawing(at: Date): void {
    if (this.props.preventRangeSelection) return;

    this.selectedRange = { startAt: at, endAt: at };
    this.isDragging = true;
  }

  drawTo(at: Date): void {
    if (!this.selectedRange) return;
    const startAt = earliest([this.selectedRange.startAt, at]) ?? at;

    this.selectedRange = { startAt, endAt: at };
    this.mouseAt = at;
  }

  resizeTo(handle: Edge, at: Date): void {
    if (!this.selectedRange) return;

    const { range, edge } = resized(this.selectedRange, this.#heldEdge ?? handle, at);
    this.selectedRange = range;
    this.#heldEdge = edge;
    this.isDragging = true;
  }

  /** Ends a drag. A click selects less than a minute, and so clears the selection. */
  readonly endGesture = (): void => {
    const range = this.selectedRange;
    if (range && wholeMinutesBetween(range.startAt, range.endAt) < 1) this.selectedRange = null;

    this.#heldEdge = null;
    this.isDragging = false;
  };
}
