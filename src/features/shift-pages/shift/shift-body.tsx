import { useService } from '@core/services/use-service';
import { ArrivalCard } from '@features/shifts/check-in/arrival-card';
import { CheckInStep } from '@features/shifts/check-in/check-in-step';
import { awaitsArrival } from '@features/shifts/check-in/driver-steps';
import { ShiftDeviceDiagnostics } from '@features/shifts/details/shift-device-diagnostics';
import { ShiftSettings } from '@features/shifts/details/shift-settings';
import { ShiftFeedbackCard } from '@features/shifts/feedback/shift-feedback-card';
import type { ShiftProps } from '@features/shifts/frame/shift';
import { ShiftPlaces } from '@features/shifts/places/shift-places';
import {
  eventKindsForShiftStatus,
  type ShiftSection,
  shiftStatus,
} from '@features/shifts/progress/shift-progress';
import { TicketMessage } from '@features/shifts/progress/ticket-message';
import { PurchaseOrderReleases } from '@features/shifts/releases/purchase-order-releases';
import { ShiftSiteEvents } from '@features/shifts/site-events/shift-site-events';
import { CUSTOMER_TRIP_INCLUDES } from '@features/shifts/stops/trip-includes';
import { TripStopsCard } from '@features/shifts/stops/trip-stops';
import { ShiftTickets } from '@features/tickets/shift-tickets/shift-tickets';
import { PreApprovalCard } from '@features/time-cards/pre-approval/pre-approval-card';
import { uniq } from '@lib/lists/uniq';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { SessionUser } from '@session/user/session-user';
import { AlertBox } from '@ui/alerts/alert-box';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { useNow } from '@ui/motion/use-now';
import { observer } from 'mobx-react-lite';
import { Fragment } from 'react';
import { whyNotAssignable } from '../shift-edit/why-not-assignable';
import { BroadcastsCard } from '../shift-messages/broadcasts-card';
import { AssignmentCard } from './assignment-card';
import type { ShiftPageScreen } from './screens/shift-page.route';
import { ShiftBlock } from './shift-block';
import { TimeCardsCard } from './time-cards-card';

/** The card that shows each section. Cards that the shift's status does not mention come last, in this order. */
const CARDS = {
  cancelled: 'cancelled',
  created: 'assignment',
  'check-in': 'arrival',
  'material-transaction': 'tickets',
  'check-out': 'timeCard',
  'submit-time-card': 'timeCard',
  'time-card-review': 'timeCard',
  'time-card-submitted': 'timeCard',
  complete: 'timeCard',
  broadcasts: 'broadcasts',
} as const satisfies Record<ShiftSection, string>;

interface Props extends ShiftProps {
  screen: ShiftPageScreen;
  reload: () => void;
  /** On a narrow screen the places are part of the page, since a driver needs them first. */
  showsPlaces: boolean;
}

export const ShiftBody = observer(function ShiftBody({ shift, screen, reload, showsPlaces }: Props) {
  const user = useService(SessionUser);
  const now = useNow();
  const { isAdmin, isMemberOfBranch, isMemberOfTrucker, isManagerOfTrucker, isManagerOfCustomer } = user;

  const { brokerShift: worked, isBrokerShift } = shift;
  const canEdit = isBrokerShift ? isMemberOfBranch : isManagerOfCustomer;
  const canAssign = isBrokerShift && !whyNotAssignable(shift, user);
  const tripId = shift.jobProductionPlan?.equipmentMovementTripId;

  const cards = worked && {
    cancelled: <CancelledNote shift={shift} />,
    broadcasts: isBrokerShift && <BroadcastsCard shift={worked} />,
    assignment: canAssign && <AssignmentCard shift={shift} />,
    arrival: (
      <ArrivalCard
        shift={worked}
        actions={
          !shift.cancelledAt && (
            <>
              {awaitsArrival(worked, now) && (
                <BtnLinkTo to="~shifts.show.expected-time-of-arrivals">Estimates</BtnLinkTo>
              )}
              {(canEdit || canAssign) && <BtnLinkTo to="~shifts.show.edit">Edit Check-in</BtnLinkTo>}
            </>
          )
        }
      />
    ),
    tickets: !tripId && (
      <>
        {isBrokerShift && <TicketMessage shift={worked} />}
        <ShiftTickets
          shift={worked}
          brokerId={shift.jobScheduleShift?.brokerId}
          canEdit={
            isMemberOfBranch || (isMemberOfTrucker && worked.truckerCanCreateMaterialTransactions === true)
          }
          linkOf={({ id }) => ({
            to: '~shifts.show.material-transactions.show',
            params: { material_transaction_id: id },
          })}
          afterChange={reload}
        />
      </>
    ),
    timeCard: (
      <>
        <PreApprovalCard shift={worked} />
        <TimeCardsCard shift={worked} reload={reload} />
      </>
    ),
  };
  const first = worked && isBrokerShift ? eventKindsForShiftStatus(shiftStatus(worked, now)) : [];
  const order = uniq([...first, ...(Object.keys(CARDS) as ShiftSection[])].map((kind) => CARDS[kind]));

  return (
    <>
      {worked && <CheckInStep shift={worked} />}
      <ShiftBlock shift={shift} canEdit={canEdit} hasAssignmentCard={canAssign} reload={reload} />
      {showsPlaces && <Places shift={shift} />}

      {tripId && (
        <TripStopsCard
          tripId={tripId}
          includes={isBrokerShift ? undefined : CUSTOMER_TRIP_INCLUDES}
          canComplete={isMemberOfBranch || isMemberOfTrucker}
          driverId={worked?.sellerOperationsContactId}
          canReopen={isManagerOfTrucker}
        />
      )}
      {cards && order.map((name) => <Fragment key={name}>{cards[name]}</Fragment>)}

      {worked && (
        <>
          <PurchaseOrderReleases key={worked.id} shiftId={worked.id} changedAt={worked.updatedAt} />
          <ShiftFeedbackCard shift={worked} canGive={!isBrokerShift || isAdmin} />
          <Card
            title="Details"
            openSections={screen.openSections}
            onSetOpenSections={(keys) => (screen.openSections = keys)}
          >
            <CardSection title="Site Events">
              <ShiftSiteEvents shift={worked} />
            </CardSection>
            {isMemberOfBranch && worked.hasDriverAssigned && (
              <CardSection title="Device Diagnostics">
                <ShiftDeviceDiagnostics shift={worked} />
              </CardSection>
            )}
            {canEdit && (
              <CardSection title="Settings">
                <ShiftSettings shift={worked} />
              </CardSection>
            )}
          </Card>
        </>
      )}
    </>
  );
});

export const Places = observer(function Places({ shift }: ShiftProps) {
  return shift.job && <ShiftPlaces job={shift.job} startSite={shift.jobScheduleShift?.startSite} />;
});

const CancelledNote = observer(function CancelledNote({ shift }: ShiftProps) {
  const formatDateTime = useFormatDateTime();

  return (
    shift.cancelledAt && (
      <AlertBox tone="red">
        This shift was cancelled {formatDateTime(shift.cancelledAt, 'ddd, MMM D [at] LT')}.
      </AlertBox>
    )
  );
});
