import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import type { Day } from '@lib/dates/day';
import { sortBy } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import { DateStepper } from '@ui/dates/date-stepper';
import { TextLink } from '@ui/navigation/text-link';
import { LoadedItems } from '@ui/states/loaded-items';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';

const INCLUDES = [
  'driver',
  'tractor',
  'trailer',
  'trucker',
  'trucker.broker',
  'tender-job-schedule-shifts',
  'tender-job-schedule-shifts.time-cards',
  'tender-job-schedule-shifts.job-schedule-shift',
];

type DriverDay = RecordOf<'trucker-shift-set'>;

interface Props {
  truckerId: Maybe<string>;
  day: Maybe<Day>;
  onChangeDate: (day: Day) => void;
}

/** The cost of one trucker's drivers on one day, by their time cards. */
export const DriverDaysCostSummary = observer(function DriverDaysCostSummary(props: Props) {
  const { truckerId, day, onChangeDate } = props;
  const queryAll = useService(QueryAll);

  const { current: loaded } = useComputedTask({ truckerId, day }, function* (request): Flow<DriverDay[]> {
    // If one of them is blank, the server would return every trucker or every day.
    if (!request.truckerId || !request.day) return [];

    const days = yield* queryAll.perform('trucker-shift-set', {
      filter: { trucker: request.truckerId, 'start-on': request.day },
      sort: 'id',
      include: INCLUDES.join(','),
    });

    return sortBy(days, (driverDay) => driverDay.driver?.name);
  });

  return (
    <div className="grid grid-cols-1 gap-4">
      <DateStepper value={day} onChange={onChangeDate} />
      <LoadedItems from={loaded} empty={{ icon: 'driver-day', title: 'Nobody drove on this day' }}>
        {(days) => (
          <DataTable
            title="Driver Days"
            isExportable
            rows={days}
            columns={[
              {
                header: 'Driver',
                value: (driverDay) => driverDay.driver?.name,
                cell: (driverDay) => (
                  <TextLink to="~driver-days.show" params={{ trucker_shift_set_id: driverDay.id }}>
                    {driverDay.driver?.name ?? 'No driver'}
                  </TextLink>
                ),
              },
              { header: 'Tractor', value: (driverDay) => driverDay.tractor?.number, isWideOnly: true },
              { header: 'Trailer', value: (driverDay) => driverDay.trailer?.number, isWideOnly: true },
              {
                header: 'Shifts',
                type: 'number',
                value: (driverDay) => driverDay.tenderJobScheduleShifts.length,
                total: 'sum',
                isWideOnly: true,
              },
              {
                header: 'Hours',
                type: 'number',
                value: (driverDay) => sumBy(driverDay.timeCards, 'totalHours'),
                format: { precision: 2 },
                total: 'sum',
              },
              {
                header: 'Cost',
                type: 'number',
                format: { type: 'currency' },
                value: (driverDay) => sumBy(driverDay.timeCards, 'costAmount'),
                total: 'sum',
              },
            ]}
          />
        )}
      </LoadedItems>
    </div>
  );
});
