import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { JobProductionPlanSummaryService } from '@features/plans/summary/job-production-plan-summary';
import type { ReadOnlyShift } from '@features/plans/summary/records/read-only-shifts';
import { useFormatShiftStart } from '@features/shifts/plan-shifts/use-format-shift-start';
import { PlannedShiftItem } from '@features/shifts/rows/planned-shift-item';
import { countOf } from '@lib/text/pluralize';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { DriverShiftCard } from './driver-shift-card';

type Plan = RecordOf<'job-production-plan'>;

export const PlannedShiftsView = observer(function PlannedShiftsView({ plan }: { plan: Plan }) {
  const summary = useService(JobProductionPlanSummaryService);

  // Loads the shifts again if the plan's start or status changes, because this moves or cancels them.
  const shifts = useComputedTask([plan.id, plan.startAt?.getTime(), plan.status], ([planId]) =>
    summary.fetchJobScheduleShiftsTask.perform(planId),
  );
  useRefreshWhileShown(shifts);

  return (
    <LoadedList
      aria-label="Planned shifts"
      from={shifts}
      shouldAnimate={false}
      empty={{ icon: 'job-schedule-shift', title: 'No shifts are planned yet', isCompact: true }}
    >
      {(shift) => <PlannedShift plan={plan} shift={shift} />}
    </LoadedList>
  );
});

const PlannedShift = observer(function PlannedShift({ plan, shift }: { plan: Plan; shift: ReadOnlyShift }) {
  const formatShiftStart = useFormatShiftStart(plan);
  const [isShowingCard, setIsShowingCard] = useState(false);
  const workingShift = shift.acceptedBrokerTenderJobScheduleShift;
  const start = formatShiftStart(shift.startAt);

  return (
    <PlannedShiftItem
      shift={shift}
      start={start}
      timeZoneId={zoneOf(plan)}
      fact={experienceOf(shift)}
      onClick={workingShift ? () => setIsShowingCard(true) : undefined}
    >
      <Remarks shift={shift} />
      {isShowingCard && (
        <DriverShiftCard
          planned={shift}
          workingShiftId={workingShift?.id}
          start={start}
          onClose={() => setIsShowingCard(false)}
        />
      )}
    </PlannedShiftItem>
  );
});

function experienceOf(shift: ReadOnlyShift): string | null {
  const count = shift.acceptedBrokerTenderJobScheduleShift?.shiftsWithCustomer;

  return count ? `${countOf(count, 'earlier shift')} with this customer` : null;
}

const Remarks = observer(function Remarks({ shift }: { shift: ReadOnlyShift }) {
  const workingShift = shift.acceptedBrokerTenderJobScheduleShift;

  return (
    <div className="mt-1 flex flex-wrap gap-1 empty:hidden">
      {shift.acceptedDriver?.isNewDriver && <Badge tone="yellow-dark">New driver</Badge>}
      {workingShift?.isFirstShiftWithCustomer && (
        <Badge tone="yellow-dark">First shift with this customer</Badge>
      )}
      {!shift.cancelledAt && shift.cancelledBrokerTenderJobScheduleShift && (
        <Badge tone="orange">The trucker's shift was cancelled</Badge>
      )}
      {shift.isExpectingMaterialTransactions === false && <Badge>No tickets expected</Badge>}
    </div>
  );
});
