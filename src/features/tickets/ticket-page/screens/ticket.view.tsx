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

export const TicketView = observer(function TicketView() {
  const { modelTask } = useRoute(TicketRoute);
  const brokerId = useParam('branch_id');
  const { isMemberOfBranch, userId } = useService(SessionUser);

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
          menu: canEdit && (
            <MenuItem icon="trash-alt" link={{ to: '~material-transactions.show.edit.destroy' }}>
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
