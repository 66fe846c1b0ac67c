import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { startingOn } from '@features/crews/schedules/load-schedule';
import { firstDayOf, lastDayOf } from '@lib/dates/day';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import { sumBy } from '@lib/numbers/statistics';
import { compact } from '@lib/values/presence';
import { countsInTotals } from '@records/time-sheets/counts-in-totals';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { TextLink } from '@ui/navigation/text-link';
import { Loaded } from '@ui/states/loaded';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

interface Props {
  customerId: string;
  laborers: readonly RecordOf<'laborer'>[];
}

/** Shows the hours of these people, from their time sheets. Rejected sheets do not count. The first period is this month. */
export const LaborerHours = observer(function LaborerHours({ customerId, laborers }: Props) {
  const queryAll = useService(QueryAll);
  const today = useService(NavHierarchy).today;
  const [range, setRange] = useState({
    startOn: firstDayOf('month', today),
    endOn: lastDayOf('month', today),
  });

  const loading = useComputedTask({ customer: customerId, ...range }, function* ({ customer, ...days }) {
    const requirements = yield* queryAll.perform('crew-assignment-only.labor-requirement', {
      filter: { ...startingOn(days), customer, has_resource: true },
      include: 'user,time-sheet',
    });

    return groupToMap(requirements, ({ userId }) => userId);
  });

  return (
    <div className="grid grid-cols-1 gap-4">
      <DateRangeFilter
        label="Days of the time sheets"
        isLabelHidden
        className="w-full sm:w-68"
        value={range}
        onChange={setRange}
      />
      <Loaded from={loading.current}>
        {(requirementsOf) => (
          <DataTable
            title="Hours on Time Sheets"
            isExportable
            rows={[...groupToMap(laborers, ({ userId }) => userId)].flatMap(([userId, records]) => {
              const sheets = compact(
                (requirementsOf.get(userId) ?? []).map(({ timeSheet }) => timeSheet),
              ).filter(countsInTotals);
              if (sheets.length === 0 && !records.some(({ isActive }) => isActive)) return [];

              return { userId, records, count: sheets.length, minutes: sumBy(sheets, 'durationMinutes') };
            })}
            columns={[
              {
                header: 'Laborer',
                value: ({ records }) => records[0].nickname,
                cell: ({ userId, records }) => (
                  <TextLink to="~laborers.show" params={{ user_id: userId ?? '' }}>
                    {records[0].nickname}
                  </TextLink>
                ),
              },
              {
                header: 'Classification',
                isWideOnly: true,
                value: ({ records }) => uniq(records.map((each) => each.classificationName)).join(', '),
              },
              { header: 'Time Sheets', type: 'number', value: ({ count }) => count, total: 'sum' },
              {
                header: 'Hours',
                type: 'number',
                value: ({ minutes }) => minutes / 60,
                format: { precision: 2 },
                total: 'sum',
              },
            ]}
          />
        )}
      </Loaded>
    </div>
  );
});
