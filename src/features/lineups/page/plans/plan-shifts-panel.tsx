import { PlannedShiftItem } from '@features/shifts/rows/planned-shift-item';
import { formatInZone } from '@lib/dates/format-in-zone';
import { sortBy } from '@lib/lists/sort-by';
import type { ViewPlan } from '@records/lineup-view/plan';
import { planZone } from '@records/plans/plan-zone';
import { List } from '@ui/lists/list';
import { observer } from 'mobx-react-lite';

export const PlanShiftsPanel = observer(function PlanShiftsPanel({ plan }: { plan: ViewPlan }) {
  const zone = planZone(plan);
  if (plan.liveShifts.length === 0) return null;

  return (
    <List size="xs" aria-label="Shifts">
      {sortBy(plan.liveShifts, (shift) => shift.startAt?.getTime()).map((shift) => (
        <PlannedShiftItem
          key={shift.id}
          shift={shift}
          start={formatInZone(shift.startAt, 'LT', zone)}
          timeZoneId={zone}
        />
      ))}
    </List>
  );
});
