import { refusal } from '@core/errors/server-error';
import type { LinkTarget } from '@core/router/link-target';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { AttachmentField } from '@features/record-controls/attachments/attachment-field';
import { useUploads } from '@features/record-controls/attachments/uploads';
import { InspectionResultFlash } from '@features/ticket-checks/inspections/inspection-result-flash';
import { InspectionsManager } from '@features/ticket-checks/inspections/inspections-manager';
import { LoadInspection, UnsentWork } from '@features/ticket-checks/inspections/load-inspection';
import { RejectionDialog } from '@features/ticket-checks/inspections/rejection-dialog';
import { SiteEventDialog } from '@features/ticket-checks/inspections/site-event-dialog';
import { StagedSiteEvent } from '@features/ticket-checks/inspections/staged-work';
import type { Zone } from '@lib/dates/zone';
import { floatEqual } from '@lib/numbers/arithmetic';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import { isProofOfDelivery } from '@records/shifts/site-event';
import { inspectionOf } from '@records/tickets/inspection-of';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { DayPlan } from '../records/active-driver-day';
import type { DayTicket } from '../records/driver-day-tickets';
import { proofsOfDelivery } from './proofs-of-delivery';

interface Props {
  ticket: DayTicket;
  plan: DayPlan | null;
}

/** Shows a ticket's inspection and its proofs of delivery, with buttons to add them. */
export const TicketInspection = observer(function TicketInspection({ ticket, plan }: Props) {
  const store = useService(Store);
  const flashMessages = useService(FlashMessages);
  const unsent = useService(InspectionsManager).unsentFor(ticket.id);
  const [dialog, setDialog] = useState<'inspection' | 'rejection' | 'proof' | null>(null);
  const close = () => setDialog(null);

  // Only the inspection depends on this. A proof of delivery can always be added.
  const isInspected = Boolean(plan?.isDriverExpectingMaterialTransactionInspection);
  const inspection = inspectionOf(store, ticket.id);
  const areAllTonsAccepted = inspection !== undefined && floatEqual(inspection.tonsAccepted, ticket.tons);
  const proofs = proofsOfDelivery(store, [ticket.id]);
  const isProven =
    proofs.length > 0 || unsent.some((work) => work instanceof StagedSiteEvent && isProofOfDelivery(work));

  const request = () =>
    flashMessages.add({
      type: 'qr',
      message: `Show ticket ${ticket.ticketNumber ?? 'details'} to the inspector.`,
      sticky: true,
      view: InspectionResultFlash,
      data: { materialTransactionId: ticket.id, inspectionLink: inspectionLinkOf(ticket, plan) },
      btnText: 'Add Proof Of Delivery',
      action: () => setDialog('proof'),
    });

  return (
    <div className="grid grid-cols-1 gap-2 pt-1">
      {isInspected ? (
        <LoadInspection load={ticket} canInspect={false} />
      ) : (
        unsent.map((work) => <UnsentWork key={work.key} work={work} />)
      )}

      {proofs.map((event) => (
        <Proof key={event.id} event={event} loadedAt={ticket.transactionAt} timeZoneId={zoneOf(ticket)} />
      ))}

      <div className="flex flex-wrap gap-2 empty:hidden">
        {isInspected && !areAllTonsAccepted && (
          <Btn size="sm" onClick={request}>
            Request Inspection
          </Btn>
        )}
        {isInspected && (
          <>
            <Btn size="sm" icon="camera" onClick={() => setDialog('inspection')}>
              {inspection ? 'Add Photos' : 'Record Inspection'}
            </Btn>
            <Btn size="sm" onClick={() => setDialog('rejection')}>
              {inspection?.tonsRejected ? 'Edit Rejection' : 'Record Rejected Tons'}
            </Btn>
          </>
        )}
        {!isProven && !ticket.needsCorrecting && (
          <Btn size="sm" onClick={() => setDialog('proof')}>
            Add Proof Of Delivery
          </Btn>
        )}
      </div>

      {dialog === 'proof' && <SiteEventDialog ticketId={ticket.id} onClose={close} />}
      {dialog === 'inspection' && (
        <InspectionDialog ticketId={ticket.id} isNew={!inspection} onClose={close} />
      )}
      {dialog === 'rejection' && <RejectionDialog load={ticket} onClose={close} />}
    </div>
  );
});

/** Links to the load in its plan, where the developer's inspectors work. */
function inspectionLinkOf({ ticketNumber }: DayTicket, plan: DayPlan | null): LinkTarget | undefined {
  const { developer } = plan ?? {};

  return plan && developer?.brokerId
    ? {
        to: 'browse.branches.show.developers.show.eticketing.show',
        params: {
          branch_id: developer.brokerId,
          developer_id: developer.id,
          job_production_plan_id: plan.id,
        },
        query: { ticketNumber },
      }
    : undefined;
}

interface ProofProps {
  event: RecordOf<'site-event'>;
  loadedAt: Maybe<Date>;
  timeZoneId: Zone;
}

const Proof = observer(function Proof({ event, loadedAt, timeZoneId }: ProofProps) {
  const formatInPlace = useFormatInPlace();
  const [isEditing, setIsEditing] = useState(false);

  return (
    <div className="flex flex-wrap items-center gap-2">
      Unloaded at {formatInPlace(event.eventAt, 'LT', timeZoneId)}
      {event.meta.current_user_can_update && (
        <Btn size="sm" variant="ghost" icon="edit" onClick={() => setIsEditing(true)}>
          Change Time
        </Btn>
      )}
      {event.meta.current_user_can_destroy && <DeleteBtn size="sm" model={event} />}
      {isEditing && <ProofDialog {...{ event, loadedAt, timeZoneId }} onClose={() => setIsEditing(false)} />}
    </div>
  );
});

const ProofDialog = observer(function ProofDialog({
  event,
  loadedAt,
  timeZoneId,
  onClose,
}: ProofProps & { onClose: () => void }) {
  const form = useForm({
    model: useFormValues({ eventAt: event.eventAt }),
    rules: () => ({ eventAt: validates.presence() }),
    submit: (values) => saveValues(event, editsOf(values, event)),
    afterSubmit: onClose,
  });

  return (
    <FormDialog form={form} title="Proof Of Delivery" onClose={onClose}>
      <DateTimeInput
        {...form.field('eventAt', { label: 'Unloaded at' })}
        timeZoneId={timeZoneId}
        workStartAt={loadedAt}
      />
    </FormDialog>
  );
});

/** The signed ticket is the driver's only evidence, so a verdict without a photo of it is not taken. */
const InspectionDialog = observer(function InspectionDialog({
  ticketId,
  isNew,
  onClose,
}: {
  ticketId: string;
  isNew: boolean;
  onClose: () => void;
}) {
  const manager = useService(InspectionsManager);
  const uploads = useUploads({ announceFailure: () => {} });

  const form = useForm({
    model: useFormValues({}),
    *submit(): Flow {
      if (uploads.list.length === 0) throw refusal('Add a photo of the signed ticket.');

      yield* manager.acceptWithPhotos(ticketId, uploads);
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      form={form}
      title="Inspection"
      submitLabel="Save"
      description={joinPresent([isNew && 'All tons were accepted.', 'Add a photo of the signed ticket.'])}
      onClose={onClose}
    >
      <AttachmentField uploads={uploads} label="Add Photo" />
    </FormDialog>
  );
});
