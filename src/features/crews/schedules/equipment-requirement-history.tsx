import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { rereadOthers } from '@data/loading/reread-others';
import { Store } from '@data/store/store';
import { addDays } from '@lib/dates/day';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { formatDay } from '@lib/dates/format-in-zone';
import { sortByDescending } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';
import { countsInTotals } from '@records/time-sheets/counts-in-totals';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Card } from '@ui/cards/card';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { loadSchedule, startingOn } from './load-schedule';
import { PlanLink } from './plan-link';

const REQUIREMENT = 'crew-assignment-only.equipment-requirement';
const PRESET_DAYS = [7, 30, 90];

/** Lists the plans that a machine has worked on, the latest first. */
export const EquipmentRequirementHistory = observer(function EquipmentRequirementHistory({
  equipmentId,
}: {
  equipmentId: string;
}) {
  const queryAll = useService(QueryAll);
  const store = useService(Store);
  const today = useService(NavHierarchy).today;

  const lastDays = (days: number) => ({ startOn: addDays(today, -days), endOn: today });
  const [range, setRange] = useState(lastDays(30));

  // The store also has the requirements of plans that were called off.
  const held = () =>
    store
      .peekAll(REQUIREMENT)
      .filter(
        ({ resourceId, startOnEffective: day, jobProductionPlan: plan }) =>
          resourceId === equipmentId &&
          day &&
          range.startOn <= day &&
          day <= range.endOn &&
          APPROVED_STATUSES.has(plan?.status),
      );

  const loading = useComputedTask({ ...range, equipmentId }, function* (): Flow<AssignableRequirement[]> {
    const returned = yield* loadSchedule(queryAll, 'equipment', {
      filter: {
        ...startingOn(range),
        job_production_plan_status: APPROVED_STATUSES.text,
        resource: `Equipment|${equipmentId}`,
      },
      meta: { equipment_requirements: 'assignment_candidates' },
    });

    // A colleague may have sent another machine since a crew screen loaded the work.
    yield* rereadOthers({ shown: held(), returned }, (ids) =>
      queryAll.byIds(REQUIREMENT, ids, { include: 'resource,job-production-plan' }),
    );
    return returned;
  });

  const requirements = held();
  const minutes = sumBy(requirements, ({ timeSheet }) =>
    countsInTotals(timeSheet) ? timeSheet?.durationMinutes : 0,
  );

  return (
    <Card
      title="History"
      subtitle={minutes > 0 && `${formatHoursMinutes(minutes)} on time sheets in these days`}
      actions={
        <DateRangeFilter
          label="Days of the history"
          isLabelHidden
          size="sm"
          dateRangeOptions={PRESET_DAYS.map((days) => ({ label: `Last ${days} Days`, ...lastDays(days) }))}
          value={range}
          onChange={setRange}
        />
      }
    >
      <LoadedList
        aria-label="History"
        from={loading.current}
        items={sortByDescending(requirements, 'startOnEffective', 'startAtEffective')}
        empty={{ title: 'On no plan in these days' }}
      >
        {({ jobProductionPlan, timingEffective, startOnEffective, timeSheet }) => (
          <ListItem
            title={<PlanLink plan={jobProductionPlan} />}
            subtitle={timingEffective ?? formatDay(startOnEffective, 'MM/DD')}
            aside={timeSheet && formatHoursMinutes(Math.round(timeSheet.durationMinutes))}
          />
        )}
      </LoadedList>
    </Card>
  );
});
