import { useLink } from '@core/router/use-link';
import { useService } from '@core/services/use-service';
import type { ShiftProps } from '@features/shifts/frame/shift';
import { canCheckOut } from '@features/shifts/progress/shift-progress';
import { RequisitionButton } from '@features/shifts/requisitions/requisition-buttons';
import { SessionUser } from '@session/user/session-user';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card, CardBody } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { useNow } from '@ui/motion/use-now';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';

/** Shows a working shift's time card. If a card is due, shows how to create it. */
export const TimeCardsCard = observer(function TimeCardsCard({
  shift,
  reload,
}: ShiftProps & { reload: () => void }) {
  const { isAdmin, isMemberOfBranch } = useService(SessionUser);
  const now = useNow();
  const newCardLink = useLink({ to: '~time-cards.new' });

  const cards = shift.timeCards.filter(({ isNew }) => !isNew);
  const isDue = !shift.cancelledAt && canCheckOut(shift, { isAdmin, now });
  const canRequisition = isDue && isMemberOfBranch;
  const canEnter = isDue && Boolean(newCardLink);
  if (cards.length === 0 && !canRequisition && !canEnter) return null;

  return (
    <Card title="Time Card">
      {cards.length > 0 ? (
        <List>
          {cards.map((card) => (
            <ListItem
              key={card.id}
              link={{ to: '~shifts.show.time-cards.show', params: { time_card_id: card.id } }}
              icon="time-card"
              title={card.ticketNumber ? `Time card ${card.ticketNumber}` : 'Time card'}
              aside={<StatusBadge status={card.status} />}
            />
          ))}
        </List>
      ) : (
        <CardBody className="flex flex-wrap items-start gap-3">
          {canEnter && (
            <BtnLinkTo to="~time-cards.new" variant="primary" icon="time-card">
              Enter Time Card
            </BtnLinkTo>
          )}
          {canRequisition && (
            <RequisitionButton shift={shift} onSuccess={({ timeCardId }) => timeCardId && reload()} />
          )}
        </CardBody>
      )}
    </Card>
  );
});
