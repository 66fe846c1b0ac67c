import { useService } from '@core/services/use-service';
import type { Loadable } from '@core/tasks/loadable';
import type { Zone } from '@lib/dates/zone';
import { formatNumber } from '@lib/numbers/format-number';
import { Clock } from '@platform/clock/clock';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import { Card, CardBody } from '@ui/cards/card';
import { LoadingRows } from '@ui/loading/loading-rows';
import { EmptyState } from '@ui/states/empty-state';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import type { MixDay } from './mix-lot-monitor';
import { MixLotTable } from './mix-lot-table';
import { ReadingChart, type ReadingSeries } from './reading-chart';
import { minutesToEmpty, shownRange, type SoldLoad, type StockRow, stockRows } from './unsold-stock';

const TONS = { format: '0,0.[00]' };

/** Shows the readings of a day as a chart and a table, from the first event to the last. */
export const MixDayView = observer(function MixDayView({
  day,
  soldMix,
  timeZoneId,
}: {
  day: MixDay;
  soldMix: Loadable<readonly SoldLoad[]>;
  timeZoneId: Zone;
}) {
  const formatInPlace = useFormatInPlace();
  const { mixingRate, summaries, lots } = day;
  const { value: sold = [] } = soldMix;
  const now = useService(Clock).now();
  const stock = stockRows(mixingRate.rows, sold, mixingRate.durationSeconds, now);
  const { first, last } = shownRange({
    series: summaries.map((summary) => summary.rows),
    times: stock.map(({ at }) => at),
    sold,
    lots,
  });
  const rows = stock.slice(first, last + 1);
  const indexOf = new Map(stock.map((row, index) => [row, index]));

  const series: ReadingSeries[] = summaries.map((summary) => ({
    key: summary.measureId,
    label: summary.name,
    isTemperature: /temperature/i.test(summary.name),
    points: summary.rows.slice(first, last + 1).map(({ at, value }) => ({ x: at, y: value })),
  }));
  if (sold.length > 0)
    series.push({
      key: 'inventory',
      label: 'Unsold tons',
      isTemperature: false,
      points: rows.map(({ at, unsoldTonsBefore }) => ({ x: at, y: unsoldTonsBefore })),
    });

  const isQuiet = lots.length === 0 && sold.length === 0 && rows.every(({ value }) => value === 0);
  if (isQuiet && soldMix.isLoading) return <LoadingRows />;
  if (isQuiet) return <EmptyState icon="monitor" title="The plant read nothing on this day" />;

  return (
    <>
      {series[0]?.points[0] && (
        <Card title="Readings" shouldAnimate={false}>
          <CardBody>
            <ReadingChart {...{ series, lots, timeZoneId }} />
          </CardBody>
        </Card>
      )}
      <MixLotTable lots={lots} timeZoneId={timeZoneId} />
      <DataTable<StockRow>
        title="Readings by Time"
        isExportable
        rows={rows}
        rowKey={({ at }) => at.toISOString()}
        columns={[
          {
            header: 'Time',
            value: (row) => row.at,
            cell: (row) => formatInPlace(row.at, 'hh:mm A', timeZoneId),
          },
          ...summaries.map((summary) => ({
            header: summary.name,
            key: summary.measureId,
            type: 'number' as const,
            value: (row: StockRow) => summary.rows[indexOf.get(row) ?? -1]?.value || null,
            format: TONS,
          })),
          {
            header: 'Unsold tons',
            type: 'number',
            value: (row) => row.unsoldTons,
            format: TONS,
            hidden: !soldMix.value,
          },
          {
            header: 'Minutes to empty',
            type: 'number',
            value: (row) => minutesToEmpty(row, sold),
            cell: (row) => formatNumber(minutesToEmpty(row, sold), { precision: 0 }),
            hidden: !soldMix.value,
          },
        ]}
      />
    </>
  );
});
