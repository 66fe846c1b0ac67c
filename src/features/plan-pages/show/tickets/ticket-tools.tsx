import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { PageRefresh } from '@data/polling/page-refresh';
import type { PlanProps } from '@features/plans/frame/plan';
import { TicketInspection } from '@features/ticket-checks/inspections/ticket-inspection';
import { EditTicketDialog } from '@features/tickets/editing/ticket-dialogs';
import { ShiftAssignmentDialog } from '@features/tickets/linking/shift-assignment-dialog';
import type { TicketProps } from '@features/tickets/statuses/ticket-status';
import { TicketStatusActions } from '@features/tickets/statuses/ticket-status-actions';
import { TicketStatusChanges } from '@features/tickets/statuses/ticket-status-changes';
import { BookingRows } from '@features/tickets/ticket-page/booking-rows';
import { materialTransactionIncludes } from '@records/tickets/material-transaction-includes';
import { Btn } from '@ui/buttons/btn';
import { CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { followUp } from '@ui/forms/follow-up';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

/** The branch's actions for one ticket, as rows of the ticket's card. */
export const TicketTools = observer(function TicketTools({ plan, ticket }: PlanProps & TicketProps) {
  const pageRefresh = useService(PageRefresh);
  const [dialog, setDialog] = useState<'edit' | 'link' | 'inspect' | null>(null);
  const { brokerId } = plan;
  const onClose = () => setDialog(null);

  function* afterChange(): Flow {
    yield* followUp(ticket, () =>
      ticket.reload({ include: [...materialTransactionIncludes, 'material-transaction-status-changes'] }),
    );
    onClose();
    pageRefresh.trigger();
  }

  return (
    <>
      <BookingRows {...{ ticket, brokerId }} />
      <CardRow label="History">
        <TicketStatusChanges ticket={ticket} />
      </CardRow>

      <CardBody className="flex flex-wrap gap-2">
        <Btn size="sm" icon="edit" onClick={() => setDialog('edit')}>
          Edit Ticket
        </Btn>
        <Btn size="sm" icon="link" onClick={() => setDialog('link')}>
          Change Shift
        </Btn>
        <Btn size="sm" icon="search" className="sm:mr-auto" onClick={() => setDialog('inspect')}>
          Inspect
        </Btn>
        <TicketStatusActions ticket={ticket} afterChange={() => pageRefresh.trigger()} />
      </CardBody>

      {dialog === 'edit' && (
        <EditTicketDialog ticketId={ticket.id} afterSave={afterChange} onClose={onClose} />
      )}
      {dialog === 'link' && (
        <ShiftAssignmentDialog
          tickets={[ticket]}
          tenderJobScheduleShiftId={ticket.trip?.tenderJobScheduleShiftId}
          jobProductionPlanId={plan.id}
          selectedOption="job"
          {...{ afterChange, onClose }}
        />
      )}
      {dialog === 'inspect' && (
        <Dialog
          title="Inspection"
          description={ticket.ticketNumber && `Ticket ${ticket.ticketNumber}`}
          onClose={onClose}
        >
          <TicketInspection ticketId={ticket.id} canInspect />
        </Dialog>
      )}
    </>
  );
});
