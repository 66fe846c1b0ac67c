import { useService } from '@core/services/use-service';
import { AcknowledgeButton } from '@features/shifts/check-in/acknowledge-button';
import { CheckInButton } from '@features/shifts/check-in/check-in-button';
import { awaitsArrival, awaitsCheckIn, isAcknowledged } from '@features/shifts/check-in/driver-steps';
import { RefuseButton } from '@features/shifts/driver-answers/refuse-button';
import type { ShiftProps } from '@features/shifts/frame/shift';
import { truckerShiftLink } from '@features/shifts/frame/shift-links';
import { SessionUser } from '@session/user/session-user';
import { useNow } from '@ui/motion/use-now';
import { observer } from 'mobx-react-lite';
import { ShiftItem } from './shift-item';

/** A shift in a driver's list. The driver can acknowledge or refuse it and check in right there. */
export const MyShiftItem = observer(function MyShiftItem({ shift }: ShiftProps) {
  const { userId } = useService(SessionUser);
  const now = useNow();

  const isAwaited = shift.sellerOperationsContactId === userId && awaitsArrival(shift, now);
  const canAnswer = shift.meta.current_user_can_acknowledge && !isAcknowledged(shift);

  return (
    <ShiftItem shift={shift} perspective="driver" link={truckerShiftLink(shift)}>
      {isAwaited && (
        <div className="relative flex w-fit flex-wrap gap-2 pt-2 empty:hidden">
          {canAnswer && <AcknowledgeButton shift={shift} />}
          {canAnswer && <RefuseButton shift={shift} />}
          {awaitsCheckIn(shift, { isAdmin: false, now }) && <CheckInButton shift={shift} variant="primary" />}
        </div>
      )}
    </ShiftItem>
  );
});
