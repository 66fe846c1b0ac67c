import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { levelsOver } from '@features/reports/shift-analytics/levels';
import { colorFromString } from '@lib/colors/color-from-string';
import type { DayRange } from '@lib/dates/day-ranges';
import { lookUp } from '@lib/values/objects';
import { Card, CardBody } from '@ui/cards/card';
import { LineChart } from '@ui/charts/line-chart';
import { Select } from '@ui/selects/select';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { chartData, columnOf, type Filters, type SummaryReport } from './summary-report';
import type { SummaryScreen } from './summary-screen';

interface Props {
  report: SummaryReport;
  screen: SummaryScreen;
  request: DayRange & { filters: Filters };
}

const optionsOf = (labels: Readonly<Record<string, string>>) =>
  Object.entries(labels).map(([value, label]) => ({ value, label }));

/** Draws any metric of a report as lines. It loads its own figures. */
export const SummaryChart = observer(function SummaryChart({ report, screen, request }: Props) {
  const metricLabels = Object.fromEntries(
    Object.entries(report.metrics).map(([name, { label }]) => [name, label]),
  );
  const isComplete =
    lookUp(report.levels, screen.chartXAxis) &&
    lookUp(report.levels, screen.chartGroupBy) &&
    lookUp(report.metrics, screen.chartYAxis);

  return (
    <Card title="Chart">
      <CardBody>
        <div className="mb-3 flex flex-wrap items-center gap-2">
          <Select
            label="Show"
            isLabelHidden
            blankLabel="Metric"
            value={screen.chartYAxis}
            options={optionsOf(metricLabels)}
            onChange={(metric) => (screen.chartYAxis = metric)}
          />
          <Select
            label="By"
            isLabelHidden
            blankLabel="By"
            value={screen.chartXAxis}
            options={optionsOf(report.levels)}
            onChange={(level) => (screen.chartXAxis = level)}
          />
          <Select
            label="A Line for Each"
            isLabelHidden
            blankLabel="A line for each"
            value={screen.chartGroupBy}
            options={optionsOf(report.levels)}
            onChange={(level) => (screen.chartGroupBy = level)}
          />
        </div>
        {isComplete ? (
          // With the key, each choice starts a new request. Otherwise the chart would draw the former rows, which lack the new
          // level.
          <Lines
            key={JSON.stringify([request, screen.chartXAxis, screen.chartGroupBy])}
            {...{ report, screen, request }}
          />
        ) : (
          <EmptyState isCompact icon="analytics" title="Choose what to show, and by what" />
        )}
      </CardBody>
    </Card>
  );
});

const Lines = observer(function Lines({ report, screen, request }: Props) {
  const { chartXAxis: xAxis, chartYAxis: metric, chartGroupBy: groupBy } = screen;
  const store = useService(Store);
  // If each line stands for a year, the axis has only the months, so that the years can be compared.
  const xLevels = groupBy === 'year' ? [xAxis] : levelsOver(request, [xAxis]);
  const summary = useComputedTask([request, groupBy, xLevels], () =>
    report.measure(store, { ...request, groupBy: [groupBy, ...xLevels] }),
  );
  const { label = '', format = {} } = report.metrics[metric] ?? {};

  return (
    <Loaded from={summary}>
      {({ rows }) => {
        const { labels, series } = chartData(rows, { groupBy, xLevels, column: columnOf(metric) });

        return labels.length > 0 ? (
          <LineChart
            {...{ labels, format }}
            series={series.map((each) => ({ ...each, color: colorFromString(each.label, { hex: true }) }))}
            label={`${label} by ${report.levels[xAxis] ?? ''}`}
            xLabel={report.levels[xAxis] ?? ''}
            yLabel={label.toLowerCase()}
          />
        ) : (
          <EmptyState isCompact title="Nothing to show" />
        );
      }}
    </Loaded>
  );
});
