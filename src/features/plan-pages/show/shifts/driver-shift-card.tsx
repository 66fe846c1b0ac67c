import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { PageRefresh } from '@data/polling/page-refresh';
import { ShiftDetails } from '@features/shift-pages/tender-shifts/shift-details';
import { NewTicketDialog } from '@features/tickets/editing/ticket-dialogs';
import type { Maybe } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

interface Props {
  planned: Pick<RecordOf<'job-schedule-shift'>, 'id' | 'meta' | 'acceptedCustomerTenderJobScheduleShiftId'>;
  workingShiftId: Maybe<string>;
  /** The shift's start as text, as its row shows it. */
  start: string;
  onClose: () => void;
}

/** Shows who drives an accepted shift and how far they have come, with the office's actions for it. */
export const DriverShiftCard = observer(function DriverShiftCard(props: Props) {
  const { planned, workingShiftId, start, onClose } = props;
  const { isMemberOfBranch } = useService(SessionUser);
  const pageRefresh = useService(PageRefresh);
  const [isAddingTicket, setIsAddingTicket] = useState(false);

  const assignment = planned.meta.accepted_shift_assignment;
  const customersShiftId = planned.acceptedCustomerTenderJobScheduleShiftId;

  function afterSaveTicket() {
    setIsAddingTicket(false);
    pageRefresh.trigger();
  }

  return (
    <Dialog
      title={assignment?.driver_name ?? assignment?.trucker_company_name ?? 'Shift'}
      description={start}
      placement="side"
      size="lg"
      onClose={onClose}
    >
      <div className="grid grid-cols-1 gap-4">
        <div className="flex flex-wrap gap-2 empty:hidden">
          {customersShiftId && (
            <BtnLinkTo to="~shifts.show" params={{ shift_id: customersShiftId }}>
              Open Shift
            </BtnLinkTo>
          )}
          {isMemberOfBranch && workingShiftId && (
            <Btn icon="plus" onClick={() => setIsAddingTicket(true)}>
              New Ticket
            </Btn>
          )}
        </div>

        <ShiftDetails plannedShiftId={planned.id} showTrucker afterChange={() => pageRefresh.trigger()} />
      </div>

      {isAddingTicket && workingShiftId && (
        <NewTicketDialog
          shiftId={workingShiftId}
          afterSave={afterSaveTicket}
          onClose={() => setIsAddingTicket(false)}
        />
      )}
    </Dialog>
  );
});
