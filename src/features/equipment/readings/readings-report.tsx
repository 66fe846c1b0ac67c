import { useService } from '@core/services/use-service';
import { all } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import type { DayRange } from '@lib/dates/day-ranges';
import { formatDay } from '@lib/dates/format-in-zone';
import { uniq } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { CardCell } from '@ui/cards/card-cells';
import { Figures } from '@ui/reports/figures';
import { LoadedItems } from '@ui/states/loaded-items';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { formatReadings, gallonsOf, READING_KINDS, readingTimesOf } from './readings';

interface Props {
  period: DayRange;
  truckerId?: string;
  tractorId?: string;
}

/** Shows the readings of one tractor, or of all tractors of a trucker. The fuel is added up in gallons. */
export const ReadingsReport = observer(function ReadingsReport({ period, truckerId, tractorId }: Props) {
  const queryAll = useService(QueryAll);
  const formatInPlace = useFormatInPlace();
  const { startOn, endOn } = period;

  const { current: loading } = useComputedTask([startOn, endOn, truckerId, tractorId], function* () {
    const days =
      startOn === endOn ? { 'reading-on': startOn } : { 'reading-on-min': startOn, 'reading-on-max': endOn };
    const query = {
      filter: { ...(truckerId && { trucker: truckerId }), ...(tractorId && { tractor: tractorId }), ...days },
      include: 'tractor,unit-of-measure,driver-day,driver-day.driver',
      sort: 'reading-time',
    };
    const lists = yield* all(READING_KINDS.map(({ type }) => queryAll.perform(type, query)));

    return readingTimesOf(lists.flat());
  });

  return (
    <LoadedItems
      from={loading}
      empty={{
        icon: 'gauge',
        title: 'No readings in these days',
        description: 'Drivers record the odometer and the fuel during their day.',
      }}
    >
      {(times) => (
        <div className="grid grid-cols-1 gap-4">
          {!tractorId && (
            <Figures>
              <CardCell label="Gallons">
                {formatNumber(gallonsOf(times.flatMap(({ fuel }) => fuel)), { precision: 1 })}
              </CardCell>
              <CardCell label="Tractors">{uniq(times.map(({ first }) => first.tractorId)).length}</CardCell>
              <CardCell label="Reading times">{times.length}</CardCell>
            </Figures>
          )}

          <DataTable
            title="Tractor Readings"
            isExportable
            rows={times}
            columns={[
              {
                header: 'Date',
                value: ({ first }) => first.readingAt,
                cell: ({ first }) => formatDay(first.readingOn),
              },
              {
                header: 'Time',
                cell: ({ first }) => formatInPlace(first.readingAt, 'LT', zoneOf(first)),
                isWideOnly: true,
              },
              { header: 'Tractor', value: ({ first }) => first.tractor?.number, hidden: !!tractorId },
              { header: 'Driver', value: ({ first }) => first.driverDay?.driver?.name, isWideOnly: true },
              { header: 'State', value: ({ first }) => first.stateCode, isWideOnly: true },
              {
                header: 'Odometer',
                type: 'number',
                value: ({ odometer }) => odometer[0]?.value,
                cell: ({ odometer }) => formatReadings(odometer),
              },
              {
                header: 'Gallons',
                type: 'number',
                format: { precision: 2 },
                total: 'sum',
                value: ({ fuel }) => (fuel.length > 0 ? gallonsOf(fuel) : null),
              },
            ]}
          />
        </div>
      )}
    </LoadedItems>
  );
});
