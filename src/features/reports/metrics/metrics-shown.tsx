import { formatNumber } from '@lib/numbers/format-number';
import type { Maybe } from '@lib/values/presence';
import { type MetricKey, metrics } from '@records/summaries/metrics';
import { figureIn, type SummaryRow } from '@records/summaries/summary-table';
import { CardCell } from '@ui/cards/card-cells';
import type { Column } from '@ui/tables/column';

interface MetricFigureProps {
  row: Maybe<SummaryRow>;
  metric: MetricKey;
  isLoading?: boolean;
}

export function MetricFigure({ row, metric, isLoading }: MetricFigureProps) {
  return (
    <CardCell label={metrics[metric].label} isLoading={isLoading}>
      {formatMetric(row, metric)}
    </CardCell>
  );
}

/** Returns the column of a metric. The server calculates its total, because percentages and driver days cannot be added up. */
export function metricColumn(metric: MetricKey, total?: SummaryRow): Column<SummaryRow> {
  return {
    key: metric,
    header: metrics[metric].label,
    type: 'number',
    format: metrics[metric].format,
    value: (row) => figureIn(row, metric),
    total: total && (() => figureIn(total, metric)),
  };
}

function formatMetric(row: Maybe<SummaryRow>, metric: MetricKey): string {
  return formatNumber(figureIn(row, metric), metrics[metric].format);
}
