import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';

export const FULL_SHIFT_INCLUDES = [
  'job',
  'tender-job-schedule-shifts.time-cards',
  'tender-job-schedule-shifts.tender.seller',
  'tender-job-schedule-shifts.tender.tender-status-changes.changed-by',
  'accepted-broker-tender-job-schedule-shift',
  'accepted-customer-tender-job-schedule-shift',
  'offered-broker-tender-job-schedule-shifts',
];

/** A shift's full record with all its tenders, loaded afresh. */
export function useFullShift(shiftId: string) {
  const store = useService(Store);

  return useComputedTask(shiftId, (id) =>
    store.find('job-schedule-shift', id, { include: FULL_SHIFT_INCLUDES, reload: true }),
  );
}
