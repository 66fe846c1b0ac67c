import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import type { MovementRequest } from '@features/driver-movement/tracks/driver-movement-fetcher';
import { MovementMap } from '@features/driver-movement/tracks/movement-map';
import { useDriverMovement } from '@features/driver-movement/tracks/use-driver-movement';
import { Clock } from '@platform/clock/clock';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { DriverDay } from '../records/active-driver-day';

const INCLUDES = [
  'material-transactions',
  'time-cards',
  'job-schedule-shift',
  'accepted-broker-tender-job-schedule-shift',
  'job-schedule-shift.job',
  'job-schedule-shift.job.job-production-plan',
  'service-events',
].map((path) => `tender-job-schedule-shifts.${path}`);

export const ActiveShiftMap = observer(function ActiveShiftMap({ driverDay }: { driverDay: DriverDay }) {
  const store = useService(Store);
  const clock = useService(Clock);

  const active = useComputedTask(driverDay.id, function* (id) {
    const days = yield* store.query('active-driver-day.map.trucker-shift-set', {
      filter: { id },
      include: INCLUDES.join(','),
      page: { limit: 1 },
    });

    const shift = days.at(0)?.activeShift;
    return shift && { shift, asOf: Number(clock.now()) };
  });
  useRefreshWhileShown(active);

  return (
    <Loaded from={active} empty={{ title: 'No shift is under way', isCompact: true }}>
      {({ shift, asOf }) => (
        <Track
          shiftId={shift.id}
          planId={shift.jobProductionPlanId}
          driverId={driverDay.driverId}
          asOf={asOf}
        />
      )}
    </Loaded>
  );
});

const Track = observer(function Track(request: MovementRequest & { asOf: number }) {
  const loading = useDriverMovement({ ...request, include: ['job-production-plan'] });

  return (
    <Loaded from={loading} empty={{ title: 'No positions have been recorded', isCompact: true }}>
      {(movement) => <MovementMap movement={movement} />}
    </Loaded>
  );
});
