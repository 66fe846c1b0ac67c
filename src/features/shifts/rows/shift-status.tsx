import type { RecordOf } from '@core/store/record-types';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';

/** Where an offered shift stands, and who drives it once a trucker has accepted. */
export const ShiftStatus = observer(function ShiftStatus({
  shift,
}: {
  shift: RecordOf<'tender-job-schedule-shift'>;
}) {
  const status = shift.tender?.status;
  const driver = shift.jobScheduleShift?.acceptedBrokerTenderJobScheduleShift?.sellerOperationsContact;

  return (
    <span className="inline-flex flex-wrap items-center gap-2">
      {status && <StatusBadge status={status} />}
      {driver && <span className="text-ink-muted">{driver.name}</span>}
    </span>
  );
});
