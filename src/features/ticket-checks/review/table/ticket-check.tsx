import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { DriverMovementAnalysis } from '@features/driver-movement/ticket-analysis/driver-movement-analysis';
import { TicketDiversion } from '@features/tickets/diversions/ticket-diversion';
import { ExtractedValue } from '@features/tickets/photo-texts/extracted-value';
import { TicketPreload } from '@features/tickets/preloads/ticket-preload';
import { formatKey } from '@lib/labels/key-labels';
import { isStepForward, statusAction } from '@lib/labels/status-labels';
import type { ReachableTicketStatus } from '@records/tickets/material-transaction-status';
import type {
  UserSourcedQuantity,
  UserSourcedTicket,
} from '@records/user-sourced-tickets/user-sourced-ticket';
import { TRUCKER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { CardSection } from '@ui/cards/card-section';
import { ServerErrors } from '@ui/errors/server-errors';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { TextInput } from '@ui/inputs/text-input';
import { ImageViewer } from '@ui/media/image-viewer';
import { TextLink } from '@ui/navigation/text-link';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { jobShiftOf, shiftOf } from '../listed-ticket';
import type { Corrections } from './corrections';
import { SameNumberNotice } from './same-number';
import { ShiftRates } from './shift-rates';
import { TicketChecking } from './ticket-checking';

const REJECTION_REASONS = [
  'The photo is missing.',
  'The photo cannot be read.',
  'The ticket number does not match the photo.',
  'The quantity does not match the photo.',
  'This ticket was entered twice.',
];

interface Props {
  ticket: UserSourcedTicket;
  brokerId: string;
  corrections: Corrections;
  /** Whether the rates show without a click. */
  showsRates: boolean;
}

/** Shows a ticket's values beside its photo. The user corrects them, and then accepts the ticket or sends it back. */
export const TicketCheck = observer(function TicketCheck({
  ticket,
  brokerId,
  corrections,
  showsRates,
}: Props) {
  const { isMemberOfBranch, isMemberOfCustomer } = useService(SessionUser);
  const checking = useViewState(TicketChecking, { ticket, corrections });
  const photos = ticket.fileAttachments;
  const shift = shiftOf(ticket);
  const customerShiftId = jobShiftOf(ticket)?.acceptedCustomerTenderJobScheduleShiftId;
  const record = checking.loading.value?.record;
  const isDisabled = !isMemberOfBranch || ticket.isAccepted;

  return (
    // The panel stays as wide as the window, also if the table is wider.
    <div className="sticky left-4 grid max-w-[min(80rem,100vw-4.5rem)] grid-cols-1 items-start gap-3 whitespace-normal lg:grid-cols-2">
      <Card
        title="Check"
        actions={
          // The link leads to a page of the trucker's company, which customers may not open.
          (isMemberOfBranch || !isMemberOfCustomer) &&
          shift?.acceptedTruckerId && (
            <TextLink
              to={`${TRUCKER}.shifts.show.material-transactions.show`}
              params={{
                trucker_id: shift.acceptedTruckerId,
                shift_id: shift.id,
                material_transaction_id: ticket.id,
              }}
            >
              Open Ticket
            </TextLink>
          )
        }
      >
        <CardBody className="flex flex-wrap gap-4">
          {photos.map(
            ({ id, bestUrl }) =>
              bestUrl && <ImageViewer key={id} src={bestUrl} alt="The paper ticket" className="size-48" />,
          )}
          <form
            className="grid min-w-0 grow basis-48 content-start justify-items-start gap-2 *:max-w-full"
            onSubmit={(event) => {
              event.preventDefault();
              checking.saveCorrections();
            }}
          >
            <TextInput
              label="Ticket number"
              isDisabled={isDisabled}
              value={ticket.ticketNumber}
              onChange={(text) => (ticket.ticketNumber = text)}
            />
            <ExtractedValue attachments={photos} value={ticket.ticketNumber} />
            {ticket.materialUnitOfMeasureQuantities.map((entry) => (
              <QuantityMatch key={entry.id} {...{ ticket, entry, isDisabled }} />
            ))}
            {photos.length === 0 && <p className="text-ink-muted">There is no photo of this ticket.</p>}
            {/* Browsers submit a form on Enter only if it has its own submit button. */}
            <input type="submit" hidden />
          </form>
        </CardBody>
        <Loaded from={checking.loading}>
          {({ statuses, twins }) => (
            <>
              <SameNumberNotice tickets={twins} onRetry={checking.loading.retry} />
              <Decision {...{ checking, statuses }} />
            </>
          )}
        </Loaded>
        {record && isMemberOfBranch && (
          <>
            <CardRow label="Diversion">
              <TicketDiversion ticket={record} brokerId={brokerId} />
            </CardRow>
            <CardRow label="Preload">
              <TicketPreload {...{ ticket, brokerId }} />
            </CardRow>
            {shift && (
              <CardSection title="Trucker Rates" isInitiallyOpen={showsRates}>
                <ShiftRates shiftId={shift.id} />
              </CardSection>
            )}
            {customerShiftId && (
              <CardSection title="Customer Rates" isInitiallyOpen={showsRates}>
                <ShiftRates shiftId={customerShiftId} />
              </CardSection>
            )}
          </>
        )}
      </Card>

      {record && shift && (
        <Card title="Driver Movement">
          <DriverMovementAnalysis materialTransaction={record} />
        </Card>
      )}
    </div>
  );
});

const QuantityMatch = observer(function QuantityMatch({
  ticket,
  entry,
  isDisabled,
}: {
  ticket: UserSourcedTicket;
  entry: UserSourcedQuantity;
  isDisabled: boolean;
}) {
  const { quantity } = entry;

  return (
    <>
      <NumberInput
        label={`Quantity (${entry.unitOfMeasure?.name?.toLowerCase() ?? 'no unit'})`}
        isDisabled={isDisabled}
        value={quantity}
        error={Number(quantity) > 0 ? undefined : 'Enter a number above 0'}
        onChange={(typed) => (entry.quantity = typed)}
        // The typed text is no number now. The quantity that was typed before must not be saved.
        onWithdraw={() => (entry.quantity = null)}
      />
      <ExtractedValue isNumber attachments={ticket.fileAttachments} value={quantity} />
    </>
  );
});

const Decision = observer(function Decision({
  checking,
  statuses,
}: {
  checking: TicketChecking;
  statuses: readonly ReachableTicketStatus[];
}) {
  const { saveTask, nextStatus, cancelStatusChange } = checking;
  // After a change of status, the buttons for the new status are still loading.
  const isDisabled = checking.loading.isComputing || checking.hasInvalidCorrection;
  if (statuses.length === 0 && checking.corrected.length === 0) return null;

  return (
    <CardBody className="grid grid-cols-1 gap-3">
      <TextInput label="Comment" value={checking.comment} onChange={(text) => (checking.comment = text)} />
      {statuses.includes('accepted') && (
        <Checkbox
          label="Accept even if it overlaps another ticket"
          value={checking.skipNotOverlappingValidation}
          onChange={(isOn) => (checking.skipNotOverlappingValidation = isOn)}
        />
      )}
      <ServerErrors errors={saveTask.serverErrors} />
      <div className="flex flex-wrap gap-2">
        {statuses.map((status) =>
          isStepForward(status) ? (
            <Btn
              key={status}
              variant="primary"
              isDisabled={isDisabled || checking.hasNegativeQuantity}
              isPending={saveTask.isRunning}
              onClick={() => saveTask.start(status)}
            >
              {statusAction(status)}
            </Btn>
          ) : (
            <Menu
              key={status}
              trigger={
                <Btn isDisabled={isDisabled} isPending={saveTask.isRunning}>
                  {statusAction(status)}…
                </Btn>
              }
            >
              {checking.comment.trim() && (
                <MenuItem onClick={() => saveTask.start(status)}>With my comment only</MenuItem>
              )}
              {REJECTION_REASONS.map((reason) => (
                <MenuItem key={reason} onClick={() => saveTask.start(status, reason)}>
                  {reason}
                </MenuItem>
              ))}
            </Menu>
          ),
        )}
        {checking.corrected.length > 0 && (
          <Btn isDisabled={isDisabled} isPending={saveTask.isRunning} onClick={checking.saveCorrections}>
            Save Corrections
          </Btn>
        )}
        {nextStatus && (
          <output className="flex flex-wrap items-center gap-2">
            {formatKey(nextStatus)} in a moment
            <Btn onClick={cancelStatusChange}>Cancel</Btn>
          </output>
        )}
      </div>
    </CardBody>
  );
});
