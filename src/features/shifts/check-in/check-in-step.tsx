import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { earliestCheckInAt } from '@records/shifts/check-in-window';
import { getIsUserAdminOrMemberOfOrganization } from '@records/users/is-user-admin-or-member-of-organization';
import { zoneOf } from '@records/zones/zone-of';
import { SessionUser } from '@session/user/session-user';
import { useNow } from '@ui/motion/use-now';
import { observer } from 'mobx-react-lite';
import { RefuseButton } from '../driver-answers/refuse-button';
import type { ShiftProps } from '../frame/shift';
import { UpNext } from '../progress/up-next';
import { AcknowledgeButton } from './acknowledge-button';
import { ArrivalEstimateButton } from './arrival-estimate-button';
import { CheckInButton } from './check-in-button';
import { awaitsArrival, awaitsCheckIn } from './driver-steps';

/** Shows what a driver or a dispatcher can report before the truck has checked in. */
export const CheckInStep = observer(function CheckInStep({
  shift,
  afterSave,
}: ShiftProps & { afterSave?: () => void }) {
  const { user, isAdmin, isMemberOfBranch } = useService(SessionUser);
  const formatDateTime = useFormatDateTime();
  const now = useNow();

  const actsForTrucker = useComputedTask(shift.truckerId, () =>
    getIsUserAdminOrMemberOfOrganization(user, shift.trucker),
  ).value;

  if (!(actsForTrucker || isMemberOfBranch) || !shift.driver || !shift.startAt || !awaitsArrival(shift, now))
    return null;

  const canCheckIn = awaitsCheckIn(shift, { isAdmin, now });
  const canAcknowledge = shift.meta.current_user_can_acknowledge;
  const opensAt = earliestCheckInAt(shift.startAt);

  return (
    <UpNext
      title={canAcknowledge && !canCheckIn ? 'Acknowledge this shift' : 'Check in at the start site'}
      description={
        now < opensAt
          ? `Check-in opens ${formatDateTime(opensAt, 'ddd [at] LT', { timeZone: zoneOf(shift) })}.`
          : shift.jobScheduleShift?.startSite?.name
      }
    >
      <ArrivalEstimateButton shift={shift} size="lg" afterSave={afterSave} />
      {canAcknowledge && <RefuseButton shift={shift} size="lg" afterSubmit={afterSave} />}
      {canAcknowledge && (
        <AcknowledgeButton
          shift={shift}
          afterSave={afterSave}
          size="lg"
          variant={canCheckIn ? 'secondary' : 'primary'}
        />
      )}
      {canCheckIn && <CheckInButton shift={shift} afterSave={afterSave} size="lg" variant="primary" />}
    </UpNext>
  );
});
