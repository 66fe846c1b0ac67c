import { useLink } from '@core/router/use-link';
import { useParam, useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { TicketStatusActions } from '@features/tickets/statuses/ticket-status-actions';
import { SessionUser } from '@session/user/session-user';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { MenuItem } from '@ui/overlays/menu';
import { RecordPage } from '@ui/page/record-page';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { TicketDetails } from '../ticket-details';
import { TicketRoute } from './ticket.route';

const DELETION = '~material-transactions.show.edit.destroy';

export const TicketView = observer(function TicketView() {
  const { modelTask } = useRoute(TicketRoute);
  const brokerId = useParam('branch_id');
  const { isMemberOfBranch, userId } = useService(SessionUser);
  // A customer's pages have no screen to delete a ticket. Without this check, they would show an empty menu.
  const canDeleteHere = useLink({ to: DELETION }) !== null;

  return (
    <RecordPage
      from={modelTask}
      title="Ticket"
      icon="material-transaction"
      header={(ticket) => {
        const isAuthor = ticket.sourceModelName === 'user' && ticket.sourceId === userId;
        const canEdit = isMemberOfBranch || (isAuthor && ticket.status !== 'accepted');

        return {
          title: `Ticket ${ticket.ticketNumber ?? 'without a number'}`,
          subtitle: ticket.materialType?.displayName,
          status: <StatusBadge status={ticket.status} />,
          actions: (
            <>
              <TicketStatusActions ticket={ticket} />
              {canEdit && (
                <BtnLinkTo to="~material-transactions.show.edit" size="sm" icon="edit">
                  Edit
                </BtnLinkTo>
              )}
            </>
          ),
          menu: canEdit && canDeleteHere && (
            <MenuItem icon="trash-alt" link={{ to: DELETION }}>
              Delete
            </MenuItem>
          ),
        };
      }}
    >
      {(ticket) => <TicketDetails key={ticket.id} {...{ ticket, brokerId }} reload={modelTask.reload} />}
    </RecordPage>
  );
});
