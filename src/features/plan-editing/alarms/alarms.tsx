import { useViewState } from '@core/views/use-view-state';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { Bell, BellRing } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { AlarmForm } from './alarm-form';
import { type Alarm, AlarmsState } from './alarms-state';

export const Alarms = observer(function Alarms({ plan }: PlanEditorProps) {
  const state = useViewState(AlarmsState, { plan });
  const { alarms, editing } = state;

  return (
    <Card
      title="Alarms"
      shouldAnimate={false}
      actions={
        <Btn icon="plus" onClick={() => state.edit({})}>
          Add Alarm
        </Btn>
      }
    >
      <Loaded from={state.loading}>
        {() =>
          alarms.length === 0 ? (
            <EmptyState
              isCompact
              title="No alarms yet"
              description="An alarm tells its subscribers when production reaches a mark."
            />
          ) : (
            <List aria-label="Alarms">
              {alarms.map((alarm) => (
                <AlarmItem key={alarm.id} alarm={alarm} state={state} />
              ))}
            </List>
          )
        }
      </Loaded>

      {editing && <AlarmForm plan={plan} alarm={editing.alarm} onClose={() => state.edit(null)} />}
    </Card>
  );
});

const AlarmItem = observer(function AlarmItem({ alarm, state }: { alarm: Alarm; state: AlarmsState }) {
  const formatDateTime = useFormatDateTime();
  const timeOf = (at: Date) => formatDateTime(at, 'LT', { timeZone: zoneOf(alarm) });

  const { tons, plannedAt, baseMaterialTypeFullyQualifiedName: material } = alarm;
  const reachedAt = alarm.fulfilledTransactionAt ?? alarm.fulfilledAt;
  const variance = Math.round(alarm.planVarianceMinutes ?? 0);

  const amount = `${formatNumber(tons, { precision: Number.isInteger(tons) ? 0 : 2 })} ${tons === 1 ? 'ton' : 'tons'}`;
  const subscribers = alarm.jobProductionPlanAlarmSubscribers.map((link) => link.subscriberName);

  return (
    <ListItem
      icon={alarm.isCurrentUserSubscriber ? BellRing : Bell}
      title={material ? `${amount} of ${material}` : amount}
      subtitle={joinPresent([alarm.note, joinPresent(subscribers, ', ') || 'No subscribers'], ' · ')}
      aside={
        <>
          {plannedAt && <span>Planned {timeOf(plannedAt)}</span>}
          {reachedAt && (
            <Badge tone={variance > 0 ? 'yellow' : 'green'}>
              Reached {timeOf(reachedAt)}
              {variance !== 0 && `, ${Math.abs(variance)} min ${variance > 0 ? 'late' : 'early'}`}
            </Badge>
          )}
        </>
      }
      actions={
        <>
          {alarm.canUpdate && (
            <Btn variant="ghost" icon="edit" aria-label="Edit alarm" onClick={() => state.edit({ alarm })} />
          )}
          {alarm.canDestroy && (
            <Btn
              variant="ghost"
              icon="trash-alt"
              aria-label="Delete alarm"
              onClick={() => state.deleteTask.start(alarm)}
            />
          )}
        </>
      }
    />
  );
});
