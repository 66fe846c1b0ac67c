import { useComputedTask } from '@core/views/use-computed-task';
import { changeTicketStatus } from '@features/hauling/billed-loads/change-ticket-status';
import { StatusChangeForm } from '@features/record-controls/status-changes/status-change-form';
import { isStepForward, statusAction } from '@lib/labels/status-labels';
import { formatQuantityIn } from '@lib/numbers/format-quantity';
import { joinPresent } from '@lib/text/join';
import type { ReachableTicketStatus } from '@records/tickets/material-transaction-status';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { fetchStatusOptions, type TicketProps } from './ticket-status';

/** A button for each status to which the user may move a ticket. */
export const TicketStatusActions = observer(function TicketStatusActions({
  ticket,
  afterChange,
}: TicketProps & { afterChange?: () => void }) {
  const [chosen, setChosen] = useState<ReachableTicketStatus | null>(null);
  const options = useComputedTask([ticket, ticket.status], ([current]) => fetchStatusOptions(current));

  return (
    <>
      {options.value?.map((status) => (
        <Btn key={status} size="sm" isDisabled={options.isComputing} onClick={() => setChosen(status)}>
          {statusAction(status)}
        </Btn>
      ))}

      {chosen && (
        <StatusChangeForm
          action={`${statusAction(chosen)} Ticket`}
          description={joinPresent(
            [
              ticket.ticketNumber,
              ticket.materialType?.displayName,
              ticket.tons > 0 && formatQuantityIn('ton', ticket.tons),
            ],
            ', ',
          )}
          isDestructive={!isStepForward(chosen)}
          submit={function* ({ comment }) {
            yield* changeTicketStatus(ticket, chosen, comment);
            afterChange?.();
          }}
          onClose={() => setChosen(null)}
        />
      )}
    </>
  );
});
