import { useService } from '@core/services/use-service';
import { Store } from '@data/store/store';
import { RejectionReasonDialog } from '@features/ticket-checks/inspections/rejection-reason-dialog';
import { yesNo } from '@lib/labels/value-labels';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { inspectionOf } from '@records/tickets/inspection-of';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

/** Whether a load was inspected, and what was refused of it. The branch may correct the reason. */
export const TicketVerdict = observer(function TicketVerdict({ ticketId }: { ticketId: string }) {
  const { isMemberOfBranch } = useService(SessionUser);
  const [isEditing, setIsEditing] = useState(false);
  const inspection = inspectionOf(useService(Store), ticketId);
  const rejection = inspection?.materialTransactionInspectionRejections[0];
  if (!rejection) return yesNo(inspection !== undefined);

  const { id, quantity, note } = rejection;

  return (
    <span className="flex flex-wrap items-center gap-2 whitespace-normal">
      {joinPresent([`${formatNumber(quantity, { precision: 2 })} tons rejected`, note], ': ')}
      {isMemberOfBranch && (
        <Btn size="xs" onClick={() => setIsEditing(true)}>
          Edit
        </Btn>
      )}
      {isEditing && <RejectionReasonDialog rejectionId={id} onClose={() => setIsEditing(false)} />}
    </span>
  );
});
