import { useQueryAll } from '@data/loading/use-query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import type { ShiftProps } from '@features/shifts/frame/shift';
import { sortByDescending } from '@lib/lists/sort-by';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Card } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';

/** Lists the messages of the plan's people to the driver of a working shift, the newest first. */
export const BroadcastsCard = observer(function BroadcastsCard({ shift }: ShiftProps) {
  const formatWhen = useFormatWhen();

  const jobProductionPlan = shift.jobProductionPlan?.id;
  const load = useQueryAll(
    'job-production-plan-broadcast-message',
    jobProductionPlan ? { filter: { jobProductionPlan }, include: 'created-by' } : undefined,
  );
  useRefreshWhileShown(load);

  const driverId = shift.sellerOperationsContactId;
  const messages = (load.value ?? []).filter(
    ({ isHidden, userIds }) => !isHidden && (!driverId || userIds.length === 0 || userIds.includes(driverId)),
  );
  if (load.value && messages.length === 0) return null;

  return (
    <Card title="Messages">
      <LoadedList
        aria-label="Messages"
        from={load}
        items={sortByDescending(messages, 'createdAt')}
        empty={{ title: 'No messages', isCompact: true }}
      >
        {({ id, message, createdBy, createdAt }) => (
          <ListItem
            link={{
              to: '~shifts.show.broadcast-messages.show',
              params: { job_production_plan_broadcast_message_id: id },
            }}
            title={message}
            subtitle={<Facts of={[createdBy?.name, formatWhen(createdAt, { timeZone: zoneOf(shift) })]} />}
          />
        )}
      </LoadedList>
    </Card>
  );
});
