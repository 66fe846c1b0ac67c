import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { CancelShiftDialog } from '@features/shifts/cancelling/cancel-shift-dialog';
import { ShiftRoute } from '@features/shifts/frame/shift.route';
import { ShiftProgressBadge } from '@features/shifts/progress/shift-progress-badge';
import { formatJobName } from '@lib/labels/job-labels';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { TRUCKER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { useMedia } from '@ui/layout/use-media';
import { MenuItem } from '@ui/overlays/menu';
import { RecordPage } from '@ui/page/record-page';
import { useState } from 'react';
import { Places, ShiftBody } from '../shift-body';
import { ShiftPageRoute } from './shift-page.route';

export const ShiftView = routeView(ShiftPageRoute, ({ screen }) => {
  const { modelTask } = useRoute(ShiftRoute);
  const { isMemberOfBranch, isManagerOfCustomer } = useService(SessionUser);
  const formatWhen = useFormatWhen();
  const { isXl: isWide } = useMedia();
  const [isCancelling, setIsCancelling] = useState(false);

  return (
    <RecordPage
      from={modelTask}
      title="Shift"
      icon="job-schedule-shift"
      header={(shift) => ({
        title: formatWhen(shift.startAt, { timeZone: zoneOf(shift) }),
        subtitle: shift.jobProductionPlan ? formatJobName(shift.jobProductionPlan) : shift.jobSite?.name,
        status: (shift.cancelledAt ?? shift.brokerShift) && (
          <ShiftProgressBadge shift={shift.brokerShift ?? shift} />
        ),
        menu: shift.canBeCancelled &&
          !shift.brokerShift?.idsOf('timeCards').length &&
          (shift.isBrokerShift ? isMemberOfBranch : isManagerOfCustomer) && (
            <MenuItem icon="ban" isDestructive onClick={() => setIsCancelling(true)}>
              Cancel Shift
            </MenuItem>
          ),
        actions: shift.isBrokerShift && (
          <BtnLinkTo to={`${TRUCKER}.shifts.show.incidents`} icon="incident">
            Incidents
          </BtnLinkTo>
        ),
        // Null rather than left out. Otherwise, the whole page would be drawn anew when the window becomes narrow or wide.
        aside: isWide ? <Places shift={shift} /> : null,
      })}
    >
      {(shift) => (
        <>
          <ShiftBody shift={shift} screen={screen} reload={modelTask.reload} showsPlaces={!isWide} />
          {isCancelling && <CancelShiftDialog shift={shift} onClose={() => setIsCancelling(false)} />}
        </>
      )}
    </RecordPage>
  );
});
