import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { sortBy } from '@lib/lists/sort-by';
import { zoneOf } from '@records/zones/zone-of';
import { CardBody } from '@ui/cards/card';
import { Select } from '@ui/selects/select';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { MovementObservations } from '../cycles/movement-observations';
import { ShiftDriverMovement } from './shift-driver-movement';

const NO_DRIVERS = { title: 'No driver has been assigned yet', isCompact: true };

/** Shows the movement of a plan's trucks: of all together, or of one driver's shift. */
export const PlanDriverMovement = observer(function PlanDriverMovement({
  plan,
}: {
  plan: RecordOf<'job-production-plan'>;
}) {
  const queryAll = useService(QueryAll);
  const [shiftId, setShiftId] = useState<string | null>(null);

  const loading = useComputedTask(plan.id, function* (planId) {
    const shifts = yield* queryAll.perform('tender-job-schedule-shift', {
      filter: {
        job_production_plan: planId,
        tender_type: 'BrokerTender',
        // A shift that its trucker has returned still names its former driver.
        related_tender_status: 'accepted',
      },
      include: 'seller-operations-contact,accepted-trucker,time-cards',
    });
    return sortBy(shifts, 'startAt').filter((shift) => shift.sellerOperationsContactId);
  });
  useRefreshWhileShown(loading);
  const shift = loading.value?.find(({ id }) => id === shiftId);

  return (
    <LoadedItems from={loading} empty={NO_DRIVERS}>
      {(shifts) => (
        <div className="divide-y">
          <CardBody>
            <Select
              label="Driver"
              className="max-w-72"
              blankLabel="All drivers"
              isClearable
              value={shiftId}
              onChange={setShiftId}
              options={shifts.map((each) => ({
                value: each.id,
                label: each.driver?.name ?? 'Driver',
                description: each.acceptedTrucker?.companyName,
              }))}
            />
          </CardBody>

          {shift ? (
            <ShiftDriverMovement
              planId={plan.id}
              driverId={shift.sellerOperationsContactId}
              tenderJobScheduleShiftId={shift.id}
            />
          ) : (
            <MovementObservations planIds={[plan.id]} timeZoneId={zoneOf(plan)} />
          )}
        </div>
      )}
    </LoadedItems>
  );
});
