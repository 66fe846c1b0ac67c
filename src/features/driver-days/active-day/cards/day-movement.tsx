import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { DriverMovementChart } from '@features/driver-movement/chart/driver-movement-chart';
import { DriverDayMovement } from '@features/driver-movement/tracks/driver-day-movement';
import { DriverMovementFetcher } from '@features/driver-movement/tracks/driver-movement-fetcher';
import { CardBody } from '@ui/cards/card';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { DriverDay } from '../records/active-driver-day';

/**
 * Shows the day's driving as a chart. Drivers who write tickets can correct their times there. It keeps the shifts with which it
 * was opened.
 */
export const DayMovement = observer(function DayMovement({ driverDay }: { driverDay: DriverDay }) {
  const fetcher = useService(DriverMovementFetcher);
  const shifts = driverDay.tenderJobScheduleShifts;

  const loaded = useComputedTask(driverDay.id, () =>
    DriverDayMovement.load(
      fetcher,
      driverDay.driverId,
      shifts.map(({ id }) => id),
      shifts.map((shift) => shift.job?.jobProductionPlanId),
    ),
  );

  return (
    <Loaded from={loaded}>
      {(movement) =>
        movement.minEventAt ? (
          <CardBody>
            <DriverMovementChart
              movement={movement}
              timeZoneId={driverDay.timeZoneId}
              isReadOnly={!shifts.some((shift) => shift.truckerCanCreateMaterialTransactions)}
            />
          </CardBody>
        ) : (
          <EmptyState isCompact title="No positions have been recorded" />
        )
      }
    </Loaded>
  );
});
