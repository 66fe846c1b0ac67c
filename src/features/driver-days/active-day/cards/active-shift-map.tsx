import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import type { MovementRequest } from '@features/driver-movement/tracks/driver-movement-fetcher';
import { MovementMap } from '@features/driver-movement/tracks/movement-map';
import { useDriverMovement } from '@features/driver-movement/tracks/use-driver-movement';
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

  const activeShift = useComputedTask(driverDay.id, function* (id) {
    const days = yield* store.query('active-driver-day.map.trucker-shift-set', {
      filter: { id },
      include: INCLUDES.join(','),
      page: { limit: 1 },
    });

    return days.at(0)?.activeShift;
  });
  useRefreshWhileShown(activeShift);

  return (
    <Loaded from={activeShift} empty={{ title: 'No shift is under way', isCompact: true }}>
      {(shift) => (
        <Track shiftId={shift.id} planId={shift.jobProductionPlanId} driverId={driverDay.driverId} />
      )}
    </Loaded>
  );
});

const Track = observer(function Track(request: MovementRequest) {
  const loading = useDriverMovement({ ...request, include: ['job-production-plan'] });

  return (
    <Loaded from={loading} empty={{ title: 'No positions have been recorded', isCompact: true }}>
      {(movement) => <MovementMap movement={movement} />}
    </Loaded>
  );
});
