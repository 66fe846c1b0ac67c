import { useLink } from '@core/router/use-link';
import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { CancelShiftDialog } from '@features/shifts/cancelling/cancel-shift-dialog';
import { ArrivalCard } from '@features/shifts/check-in/arrival-card';
import { ShiftDeviceDiagnostics } from '@features/shifts/details/shift-device-diagnostics';
import { ShiftSettings } from '@features/shifts/details/shift-settings';
import { ShiftFeedbackCard } from '@features/shifts/feedback/shift-feedback-card';
import type { ShiftProps } from '@features/shifts/frame/shift';
import { ShiftRoute } from '@features/shifts/frame/shift.route';
import { ShiftPlaces } from '@features/shifts/places/shift-places';
import { canCheckOut } from '@features/shifts/progress/shift-progress';
import { ShiftProgressBadge } from '@features/shifts/progress/shift-progress-badge';
import { PurchaseOrderReleases } from '@features/shifts/releases/purchase-order-releases';
import { RequisitionButton } from '@features/shifts/requisitions/requisition-buttons';
import { CUSTOMER_TRIP_INCLUDES } from '@features/shifts/stops/trip-includes';
import { TripStopsCard } from '@features/shifts/stops/trip-stops';
import { ShiftTickets } from '@features/tickets/shift-tickets/shift-tickets';
import { PreApprovalCard } from '@features/time-cards/pre-approval/pre-approval-card';
import { formatJobName } from '@lib/labels/job-labels';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { TRUCKER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card, CardBody } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { useNow } from '@ui/motion/use-now';
import { MenuItem } from '@ui/overlays/menu';
import { RecordPage } from '@ui/page/record-page';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { AssignmentCard } from '../assignment-card';
import { NextStep } from '../next-step';
import { ShiftBlock } from '../shift-block';

export const ShiftView = observer(function ShiftView() {
  const { modelTask } = useRoute(ShiftRoute);
  const { isMemberOfBranch, isManagerOfCustomer } = useService(SessionUser);
  const formatDateTime = useFormatDateTime();
  const [isCancelling, setIsCancelling] = useState(false);

  return (
    <RecordPage
      from={modelTask}
      title="Shift"
      icon="job-schedule-shift"
      header={(shift) => ({
        title: formatDateTime(shift.startAt, 'ddd, MMM D, LT', { timeZone: shift.timeZoneId }),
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
        aside: <ShiftAside shift={shift} />,
      })}
    >
      {(shift) => (
        <>
          <ShiftBody shift={shift} reload={modelTask.reload} />
          {isCancelling && <CancelShiftDialog shift={shift} onClose={() => setIsCancelling(false)} />}
        </>
      )}
    </RecordPage>
  );
});

const ShiftBody = observer(function ShiftBody({ shift, reload }: ShiftProps & { reload: () => void }) {
  const { isAdmin, isMemberOfBranch, isMemberOfTrucker, isManagerOfTrucker, isManagerOfCustomer } =
    useService(SessionUser);
  const { brokerShift: worked, isBrokerShift } = shift;
  const canEdit = isBrokerShift ? isMemberOfBranch : isManagerOfCustomer;
  const canAssign = isBrokerShift && isManagerOfTrucker && !shift.cancelledAt && !!shift.tender?.isAccepted;
  const tripId = shift.jobProductionPlan?.equipmentMovementTripId;

  return (
    <>
      {worked && <NextStep shift={worked} />}
      <ShiftBlock shift={shift} canEdit={canEdit} hasAssignmentCard={canAssign} />
      {canAssign && <AssignmentCard shift={shift} reload={reload} />}

      {tripId && (
        <TripStopsCard
          tripId={tripId}
          includes={isBrokerShift ? undefined : CUSTOMER_TRIP_INCLUDES}
          canComplete={isMemberOfBranch || isMemberOfTrucker}
          canReopen={isManagerOfTrucker}
        />
      )}

      {worked && (
        <>
          <ArrivalCard shift={worked} />
          <PurchaseOrderReleases shiftId={worked.id} />
          {!tripId && (
            <ShiftTickets
              shift={worked}
              brokerId={shift.jobScheduleShift?.brokerId}
              canEdit={
                isMemberOfBranch ||
                (isMemberOfTrucker && worked.truckerCanCreateMaterialTransactions === true)
              }
              linkOf={({ id }) => ({
                to: '~shifts.show.material-transactions.show',
                params: { material_transaction_id: id },
              })}
              afterChange={reload}
            />
          )}
          {!isBrokerShift && <PreApprovalCard shift={worked} />}
          <TimeCardsCard shift={worked} reload={reload} />
          <ShiftFeedbackCard shift={worked} canGive={!isBrokerShift || isAdmin} />
          {canEdit && <ShiftSettings shift={worked} />}
        </>
      )}
    </>
  );
});

const ShiftAside = observer(function ShiftAside({ shift }: ShiftProps) {
  const { isMemberOfBranch } = useService(SessionUser);
  const worked = shift.brokerShift;

  return (
    <>
      {shift.job && <ShiftPlaces job={shift.job} startSite={shift.jobScheduleShift?.startSite} />}
      {isMemberOfBranch && worked?.hasDriverAssigned && <ShiftDeviceDiagnostics shift={worked} />}
    </>
  );
});

const TimeCardsCard = observer(function TimeCardsCard({
  shift,
  reload,
}: ShiftProps & { reload: () => void }) {
  const { isAdmin, isMemberOfBranch } = useService(SessionUser);
  const now = useNow();
  const newCardLink = useLink({ to: '~time-cards.new' });

  const cards = shift.timeCards.filter(({ isNew }) => !isNew);
  const isDue = !shift.cancelledAt && canCheckOut(shift, { isAdmin, now });
  const canRequisition = isDue && isMemberOfBranch;
  const canEnter = isDue && Boolean(newCardLink);
  if (cards.length === 0 && !canRequisition && !canEnter) return null;

  return (
    <Card title="Time Card">
      {cards.length > 0 ? (
        <List>
          {cards.map((card) => (
            <ListItem
              key={card.id}
              link={{ to: '~shifts.show.time-cards.show', params: { time_card_id: card.id } }}
              icon="time-card"
              title={card.ticketNumber ? `Time card ${card.ticketNumber}` : 'Time card'}
              aside={<StatusBadge status={card.status} />}
            />
          ))}
        </List>
      ) : (
        <CardBody className="flex flex-wrap items-start gap-3">
          {canEnter && (
            <BtnLinkTo to="~time-cards.new" variant="primary" icon="time-card">
              Enter Time Card
            </BtnLinkTo>
          )}
          {canRequisition && (
            <RequisitionButton shift={shift} onSuccess={({ timeCardId }) => timeCardId && reload()} />
          )}
        </CardBody>
      )}
    </Card>
  );
});
