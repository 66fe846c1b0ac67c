import { ServerError } from '@core/errors/server-error';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { isListed } from '@data/loading/record-list';
import { Store } from '@data/store/store';
import { AttachmentField } from '@features/record-controls/attachments/attachment-field';
import { useUploads } from '@features/record-controls/attachments/uploads';
import { InspectionResultFlash } from '@features/tickets/inspections/inspection-result-flash';
import { InspectionsManager } from '@features/tickets/inspections/inspections-manager';
import { LoadInspection } from '@features/tickets/inspections/load-inspection';
import { SiteEventDialog } from '@features/tickets/inspections/site-event-dialog';
import { floatEqual } from '@lib/numbers/arithmetic';
import { FlashMessages } from '@platform/flash/flash-messages';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { inspectionOf } from '@records/tickets/inspection-of';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { FormDialog } from '@ui/forms/form-dialog';
import { SAVE_LABELS } from '@ui/forms/submit-button';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { DayTicket } from '../records/driver-day-tickets';

/** A ticket's inspection and its proofs of delivery, with the ways to get them. */
export const TicketInspection = observer(function TicketInspection({ ticket }: { ticket: DayTicket }) {
  const store = useService(Store);
  const flashMessages = useService(FlashMessages);
  const formatDateTime = useFormatDateTime();
  const [dialog, setDialog] = useState<'inspection' | 'proof' | null>(null);
  const close = () => setDialog(null);

  const inspection = inspectionOf(store, ticket.id);
  const areAllTonsAccepted = inspection !== undefined && floatEqual(inspection.tonsAccepted, ticket.tons);
  const proofs = store
    .peekAll('site-event')
    .filter(
      (event) => isListed(event) && event.isProofOfDelivery && event.materialTransactionId === ticket.id,
    );

  const request = () =>
    flashMessages.add({
      type: 'qr',
      message: `Show ticket ${ticket.ticketNumber ?? 'details'} to the inspector.`,
      sticky: true,
      view: InspectionResultFlash,
      data: { materialTransactionId: ticket.id },
      btnText: 'Add Proof Of Delivery',
      action: () => setDialog('proof'),
    });

  return (
    <div className="grid grid-cols-1 gap-2 pt-1">
      <LoadInspection load={ticket} canInspect={false} />

      {proofs.map((event) => (
        <div key={event.id} className="flex items-center gap-2">
          Unloaded at {formatDateTime(event.eventAt, 'LT', { timeZone: ticket.timeZoneId })}
          {event.meta.current_user_can_destroy && <DeleteBtn size="sm" model={event} />}
        </div>
      ))}

      <div className="flex flex-wrap gap-2">
        {!areAllTonsAccepted && (
          <Btn size="sm" onClick={request}>
            Request Inspection
          </Btn>
        )}
        <Btn size="sm" icon="camera" onClick={() => setDialog('inspection')}>
          {inspection ? 'Add Photos' : 'Record Inspection'}
        </Btn>
        {proofs.length === 0 && (
          <Btn size="sm" onClick={() => setDialog('proof')}>
            Add Proof Of Delivery
          </Btn>
        )}
      </div>

      {dialog === 'proof' && <SiteEventDialog ticketId={ticket.id} onClose={close} />}
      {dialog === 'inspection' && <InspectionDialog ticketId={ticket.id} onClose={close} />}
    </div>
  );
});

const InspectionDialog = observer(function InspectionDialog({
  ticketId,
  onClose,
}: {
  ticketId: string;
  onClose: () => void;
}) {
  const manager = useService(InspectionsManager);
  const uploads = useUploads();

  const form = useForm({
    model: useFormValues({}),
    *submit(): Flow {
      const inspection = manager.buildInspection(ticketId);
      inspection.setAttachments(uploads);
      manager.stage(inspection);

      yield* manager.saveAllTask.performUnlinked([inspection]);
      if (inspection.serverErrors.length > 0) throw new ServerError(inspection.serverErrors);
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      form={form}
      title="Inspection"
      description="Add a photo of the signed ticket."
      onClose={onClose}
      {...SAVE_LABELS}
    >
      <AttachmentField uploads={uploads} label="Add Photo" />
    </FormDialog>
  );
});
