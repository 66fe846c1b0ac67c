import { sortByDescending } from '@lib/lists/sort-by';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Avatar } from '@ui/badges/avatar';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { AnimatedMoves } from '@ui/motion/animated-moves';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { BroadcastMessageHide } from './broadcast-message-hide';
import { RecipientNames } from './recipient-names';
import type { BroadcastPlan } from './records/broadcast-messages';

interface BroadcastMessageListProps {
  plan: BroadcastPlan;
  afterHide: () => void;
}

export const BroadcastMessageList = observer(function BroadcastMessageList({
  plan,
  afterHide,
}: BroadcastMessageListProps) {
  const formatWhen = useFormatWhen();
  const messages = plan.jobProductionPlanBroadcastMessages.filter(({ isHidden }) => !isHidden);

  if (messages.length === 0) {
    return (
      <EmptyState
        icon="bullhorn"
        title="No messages yet"
        description="Tell the drivers and the crew about a delay, a new entrance or an early finish."
      />
    );
  }

  return (
    <AnimatedMoves>
      <List aria-label="Sent messages">
        {sortByDescending(messages, 'createdAt').map((sent) => (
          <ListItem
            key={sent.id}
            className="items-start"
            leading={<Avatar name={sent.createdBy?.name} />}
            title={sent.createdBy?.name ?? 'Automatic'}
            subtitle={formatWhen(sent.createdAt, { timeZone: zoneOf(plan) })}
            actions={<BroadcastMessageHide messageId={sent.id} afterHide={afterHide} />}
          >
            <p className="my-1 wrap-break-word whitespace-pre-line text-ink">{sent.message}</p>
            <RecipientNames userIds={sent.userIds} recipients={plan.defaultRecipients} />
          </ListItem>
        ))}
      </List>
    </AnimatedMoves>
  );
});
