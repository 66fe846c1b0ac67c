import { Link } from '@core/router/link';
import { useService } from '@core/services/use-service';
import { RouteMap } from '@features/hauling/maps/route-map';
import { FileAttachments } from '@features/record-controls/attachments/file-attachments';
import { ShiftAssignmentDialog } from '@features/tickets/linking/shift-assignment-dialog';
import { ShiftTickets } from '@features/tickets/shift-tickets/shift-tickets';
import type { TicketProps } from '@features/tickets/statuses/ticket-status';
import { TicketStatusChanges } from '@features/tickets/statuses/ticket-status-changes';
import { isTicketInShiftWindow } from '@lib/hauling/tickets';
import { SessionUser } from '@session/user/session-user';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { BookingRows } from './booking-rows';
import { isUnplannedMaterial } from './ticket-checks';
import { TicketFacts } from './ticket-facts';
import { TicketMovement } from './ticket-movement';
import { TicketSiteEvents } from './ticket-site-events';

interface Props extends TicketProps {
  brokerId: string;
  reload: () => void;
}

/** Shows a ticket's data beside the movement of its truck. */
export const TicketDetails = observer(function TicketDetails(props: Props) {
  const { ticket, brokerId } = props;
  const { isMemberOfBranch, isMemberOfTrucker } = useService(SessionUser);
  const { trip } = ticket;
  const shift = trip?.tenderJobScheduleShift;
  const followsShift = shift && (isMemberOfBranch || isMemberOfTrucker);

  return (
    <>
      {ticket.isVoided && <AlertBox tone="red">The supplier has voided this ticket.</AlertBox>}
      {isTicketInShiftWindow(ticket) === false && (
        <AlertBox>
          This ticket was made outside the hours of its shift. It may belong to another one.
        </AlertBox>
      )}
      {isUnplannedMaterial(ticket) && (
        <AlertBox>The plan does not expect this material from this site.</AlertBox>
      )}

      <div className="grid grid-cols-1 items-start gap-4 xl:grid-cols-[minmax(0,3fr)_minmax(0,2fr)]">
        <div className="grid grid-cols-1 gap-4">
          <TicketFacts ticket={ticket} />
          {isMemberOfBranch && <Booking {...props} />}
          {followsShift && <TicketMovement ticket={ticket} />}
        </div>

        <div className="grid grid-cols-1 gap-4">
          <Photos ticket={ticket} />
          {ticket.materialTransactionStatusChanges.length > 0 && (
            <Card title="History" icon="clock">
              <CardBody>
                <TicketStatusChanges ticket={ticket} />
              </CardBody>
            </Card>
          )}
          {trip?.materialSite && trip.jobSite && (
            <Card title="Route" icon="route">
              <RouteMap from={trip.materialSite} to={trip.jobSite} className="h-56" />
            </Card>
          )}
          {followsShift && <TicketSiteEvents ticket={ticket} />}
          {followsShift && (
            <ShiftTickets
              {...{ shift, brokerId }}
              canEdit={false}
              linkOf={({ id }) => ({
                to: '~material-transactions.show',
                params: { material_transaction_id: id },
              })}
            />
          )}
        </div>
      </div>
    </>
  );
});

const Photos = observer(function Photos({ ticket }: TicketProps) {
  const photos = ticket.fileAttachments.filter(({ isImage }) => isImage);
  if (photos.length < ticket.fileAttachments.length) return <FileAttachments of={ticket} isReadOnly />;
  if (photos.length === 0) return null;

  return (
    <Card title="Photos" icon="paperclip">
      <CardBody className="flex flex-wrap gap-3">
        {photos.map(({ id, bestUrl }, index) => (
          <Link key={id} to="~material-transactions.show.image" params={{ file_attachment_id: id }}>
            <img
              src={bestUrl}
              alt={`Paper ticket ${index + 1}`}
              className="size-40 rounded-control border bg-sunken object-cover"
            />
          </Link>
        ))}
      </CardBody>
    </Card>
  );
});

const Booking = observer(function Booking({ ticket, brokerId, reload }: Props) {
  const [isLinking, setIsLinking] = useState(false);
  const onClose = () => setIsLinking(false);

  return (
    <Card
      title="Booking"
      icon="link"
      actions={
        <Btn size="sm" onClick={() => setIsLinking(true)}>
          {ticket.trip?.tenderJobScheduleShiftId ? 'Change Shift' : 'Link to a Shift'}
        </Btn>
      }
    >
      <BookingRows {...{ ticket, brokerId }} />

      {isLinking && (
        <ShiftAssignmentDialog
          tickets={[ticket]}
          tenderJobScheduleShiftId={ticket.trip?.tenderJobScheduleShiftId}
          jobProductionPlanId={ticket.jobProductionPlanId}
          afterChange={() => {
            onClose();
            reload();
          }}
          onClose={onClose}
        />
      )}
    </Card>
  );
});
