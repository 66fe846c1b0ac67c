import type { RecordOf } from '@core/store/record-types';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';

/** Shows the status of an offered shift, and its driver once a trucker has accepted it. */
export const ShiftStatus = observer(function ShiftStatus({
  shift,
}: {
  shift: RecordOf<'tender-job-schedule-shift'>;
}) {
  const status = shift.tender?.status;
  const acceptedShift = shift.jobScheduleShift?.acceptedBrokerTenderJobScheduleShift;

  return (
    <span className="inline-flex max-w-full flex-wrap items-center gap-2">
      {status && <StatusBadge status={status} />}
      {acceptedShift && (
        <span className="min-w-0 font-normal wrap-anywhere">
          {acceptedShift.sellerOperationsContactId
            ? acceptedShift.sellerOperationsContact?.name
            : 'No driver yet'}
        </span>
      )}
    </span>
  );
});
