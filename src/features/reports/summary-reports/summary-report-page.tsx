import { useService } from '@core/services/use-service';
import { settled } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { monitoredFilter } from '@features/reports/monitors/monitored';
import { LevelPicker } from '@features/reports/shift-analytics/level-picker';
import { levelsOver } from '@features/reports/shift-analytics/levels';
import { splitCommaList } from '@lib/lists/membership';
import { formatNumber } from '@lib/numbers/format-number';
import { figureIn, type SummaryRow, type SummaryTable } from '@records/summaries/summary-table';
import { FinancialRights } from '@session/rights/financial-rights';
import { CardCell } from '@ui/cards/card-cells';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { MultiSelect } from '@ui/selects/multi-select';
import { Select } from '@ui/selects/select';
import { FailedPart } from '@ui/states/failed-part';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { FilterBar } from './filter-bar';
import { SummaryChart } from './summary-chart';
import { columnOf, levelLabel, type SummaryReport } from './summary-report';
import type { SummaryScreen } from './summary-screen';

interface Props {
  report: SummaryReport;
  screen: SummaryScreen;
}

/** The page of a summary report, with its settings. Each change of the settings loads new figures. */
export const SummaryReportPage = observer(function SummaryReportPage({ report: whole, screen }: Props) {
  const store = useService(Store);
  const rights = useService(FinancialRights);
  const organization = monitoredFilter(screen.params);
  const chosenBranches = splitCommaList(String(screen.chosenFilters.broker ?? ''));
  const branchId = chosenBranches.length === 1 ? chosenBranches[0] : undefined;
  const report = offeredTo(whole, organization, branchId, rights.canUserViewCustomerFinancials);

  const chosenLevels = screen.chosen('groupBys', report.levels);
  const groupBy = chosenLevels.length > 0 ? chosenLevels : Object.keys(report.levels).slice(0, 1);
  const chosenMetrics = screen.chosen('explicitMetrics', report.metrics);
  const metrics = chosenMetrics.length > 0 ? chosenMetrics : Object.keys(report.metrics);

  const request = {
    ...screen.period,
    // The organization comes last, so that a filter in the address cannot replace it.
    filters: { ...report.defaultFilters, ...screen.chosenFilters, ...organization },
  };

  const measured = useComputedTask([request, groupBy], () =>
    report.measure(store, { ...request, groupBy: levelsOver(request, groupBy) }),
  );
  const totals = useComputedTask([request, measured.errors.length > 0] as const, function* ([, isRefused]) {
    // Waits for the rows. If the server refuses them, it would refuse the total as well, and the page says so once.
    if (isRefused || (yield* settled(measured.wait())).state !== 'succeeded') return undefined;
    const { rows } = yield* report.measure(store, request);

    return rows[0] ?? {};
  });
  // While the rows are still those of earlier settings, their own total stands beside them.
  const { value: total, isLoading: isTotalLoading } = measured.isCurrent ? totals.current : totals;

  // After a refusal, this shows no figures. The old ones belong to the former settings.
  const from = {
    value: measured.errors.length > 0 ? undefined : measured.value,
    isLoading: measured.isLoading,
    isComputing: measured.isComputing,
    isOutdated: measured.isOutdated,
    errors: measured.errors,
    retry: measured.retry,
  };

  return (
    <ReportPage
      title={report.title}
      subtitle="Choose the figures, and what they are grouped by"
      icon={report.icon}
      width="full"
      toolbar={
        <>
          <DateRangeFilter label="Dates" isLabelHidden value={screen.period} onChange={screen.setDates} />
          <Select
            label="Preset"
            isLabelHidden
            blankLabel="Presets"
            value={screen.preset || null}
            options={report.presets.map(({ label }) => ({ value: label, label }))}
            onChange={(label) => {
              const preset = report.presets.find((each) => each.label === label);
              if (preset) screen.selectPreset(preset);
            }}
          />
          <MultiSelect
            label="Metrics"
            isLabelHidden
            blankLabel="All metrics"
            value={chosenMetrics}
            options={Object.entries(report.metrics).map(([value, { label }]) => ({ value, label }))}
            onChange={(names) => (screen.explicitMetrics = names.join(','))}
          />
          <LevelPicker
            labels={report.levels}
            value={groupBy}
            onChange={(levels) => (screen.groupBys = levels.join(','))}
          />
          <FilterBar
            offered={report.filters}
            value={screen.chosenFilters}
            branchId={screen.params.branch_id ?? branchId}
            onChange={screen.setFilter}
          />
        </>
      }
      from={from}
      isEmpty={({ rows }) => rows.length === 0}
      empty={{ title: 'Nothing in these days', description: 'Choose other dates, or take a filter off.' }}
    >
      {(table) => (
        <>
          <FailedPart heading="The totals could not be loaded" from={totals} />
          <Figures>
            {report.headlines.map((name) => (
              <CardCell key={name} label={report.metrics[name]?.label} isLoading={isTotalLoading}>
                {formatMetric(report, total, name)}
              </CardCell>
            ))}
          </Figures>
          <SummaryChart {...{ report, screen, request }} />
          <ReportTable {...{ report, screen, table, total, metrics }} />
        </>
      )}
    </ReportPage>
  );
});

interface TableProps extends Props {
  table: SummaryTable;
  /** Undefined until it is loaded. */
  total: SummaryRow | undefined;
  metrics: readonly string[];
}

const ReportTable = observer(function ReportTable({ report, screen, table, total, metrics }: TableProps) {
  const levels = table.levels.map((level): Column<SummaryRow> => ({
    key: level,
    header: report.levels[level] ?? level,
    value: (row) => row[`${level}_name`] ?? row[level],
    cell: (row) => levelLabel(row, level),
    className: 'max-w-64 truncate max-sm:max-w-40',
  }));

  const figures = metrics.map((name): Column<SummaryRow> => ({
    key: name,
    header: report.metrics[name]?.label ?? name,
    type: 'number',
    format: report.metrics[name]?.format,
    value: (row) => figureIn(row, columnOf(name)),
    total: total && (() => figureIn(total, columnOf(name))),
  }));

  return (
    <DataTable
      title={report.title}
      isExportable
      hasStickyHeader
      rows={table.rows}
      columns={[...levels, ...figures]}
      sort={screen.sort}
      onSort={screen.setSort}
    />
  );
});

function formatMetric(report: SummaryReport, row: SummaryRow | undefined, name: string): string {
  return formatNumber(figureIn(row, columnOf(name)), report.metrics[name]?.format);
}

/**
 * Returns the report without what this page must not offer: levels and filters that are already fixed by its organization, and
 * revenue if the user may not see it.
 */
function offeredTo(
  report: SummaryReport,
  organization: object,
  branchId: string | undefined,
  seesRevenue: boolean,
): SummaryReport {
  const isFixed = (key: string) => key in organization || (key === 'broker' && 'customer' in organization);
  const isBranchless = Object.keys(organization).length === 0 && !branchId;
  const kept = <Value,>(
    table: Readonly<Record<string, Value>>,
    test: (key: string, value: Value) => boolean,
  ) => Object.fromEntries(Object.entries(table).filter(([key, value]) => test(key, value)));

  return {
    ...report,
    levels: kept(report.levels, (key) => !isFixed(key)),
    metrics: kept(report.metrics, (_, { isRevenue }) => seesRevenue || !isRevenue),
    filters: kept(report.filters, (key, { needsBranch }) => !isFixed(key) && !(needsBranch && isBranchless)),
  };
}
