import { routeView } from '@core/router/route-view';
import { mapLoadable } from '@core/tasks/loadable';
import { metricColumn, MetricFigure } from '@features/reports/metrics/metrics-shown';
import type { DayRange } from '@lib/dates/day-ranges';
import { formatDay } from '@lib/dates/format-in-zone';
import { sortBy } from '@lib/lists/sort-by';
import { useSummary } from '@records/summaries/load-summary';
import { nameIn } from '@records/summaries/summary-table';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { LoadedItems } from '@ui/states/loaded-items';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { DriverSelectionRoute } from './driver-selection.route';

export const DriverSelectionView = routeView(DriverSelectionRoute, ({ screen }) => {
  const { period, selectedDriverId } = screen;
  const trucker = screen.params.trucker_id ?? '';
  const summary = useSummary('shift-summary', { ...period, groupBy: ['driver'], filters: { trucker } });

  return (
    <ReportPage
      title="Driver Selection"
      subtitle="How much each driver was given to haul"
      icon="user"
      toolbar={<ListFilters screen={screen} />}
      from={summary}
      isEmpty={({ rows }) => rows.length === 0}
      empty={{ title: 'No shifts', description: 'Choose other dates.' }}
    >
      {({ rows, total }) => (
        <>
          <Figures>
            <MetricFigure row={total} metric="shift_count" />
            <MetricFigure row={total} metric="hours_sum" />
            <MetricFigure row={total} metric="tons_sum" />
          </Figures>
          {selectedDriverId && (
            <DaysOfDriver
              // With the key, each driver gets a new list. Otherwise the former driver's days would show until the new ones are
              // loaded.
              key={selectedDriverId}
              name={nameIn(rows.find((row) => String(row.driver) === selectedDriverId) ?? {}, 'driver')}
              filters={{ trucker, driver: selectedDriverId }}
              {...period}
            />
          )}
          <DataTable
            title="Drivers"
            isExportable
            rows={sortBy(rows, (row) => nameIn(row, 'driver'))}
            columns={[
              {
                header: 'Driver',
                value: (row) => nameIn(row, 'driver'),
                cell: (row) =>
                  row.driver ? (
                    <BtnToggle
                      size="sm"
                      isActive={String(row.driver) === selectedDriverId}
                      className="print:inline-flex"
                      onClick={() => screen.setSelectedDriverId(String(row.driver))}
                    >
                      {nameIn(row, 'driver')}
                    </BtnToggle>
                  ) : (
                    'No driver'
                  ),
              },
              metricColumn('shift_count', total),
              { ...metricColumn('hours_sum', total), isWideOnly: true },
              metricColumn('tons_sum', total),
            ]}
          />
        </>
      )}
    </ReportPage>
  );
});

interface DaysProps extends DayRange {
  name: string;
  filters: Record<string, string>;
}

const DaysOfDriver = observer(function DaysOfDriver({ name, filters, startOn, endOn }: DaysProps) {
  const days = useSummary('shift-summary', { startOn, endOn, groupBy: ['date'], filters });

  return (
    <LoadedItems from={mapLoadable(days, ({ rows }) => rows)} empty={{ title: 'No shifts in this period' }}>
      {(rows) => (
        <DataTable
          title={`Days of ${name || 'the chosen driver'}`}
          isExportable
          rows={rows}
          columns={[
            {
              header: 'Date',
              value: (row) => row.date,
              cell: (row) => formatDay(String(row.date), 'ddd, ll'),
            },
            metricColumn('shift_count', days.value?.total),
            { ...metricColumn('hours_sum', days.value?.total), isWideOnly: true },
            metricColumn('tons_sum', days.value?.total),
          ]}
        />
      )}
    </LoadedItems>
  );
});
