import { useService } from '@core/services/use-service';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { CardSection } from '@ui/cards/card-section';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';
import type { MonitoredPlan } from '../records/monitored-plan';

/** Lists the equipment that is brought to the job, and then what is taken away. The map has already loaded both. */
export const EquipmentMoves = observer(function EquipmentMoves({ plan }: { plan: MonitoredPlan }) {
  const formatDateTime = useFormatDateTime();
  const timeOf = (at: Maybe<Date>) => formatDateTime(at, 'ddd, LT', { timeZone: plan.zone });

  const requirements = useService(Store)
    .peekAll('equipment-requirement')
    .filter(({ jobProductionPlanId }) => jobProductionPlanId === plan.id);
  const moves = [
    ...requirements.flatMap(({ resource, inboundMovementRequirement: move }) =>
      move ? { move, resource, text: `To the job by ${timeOf(move.destinationAtMax)}` } : [],
    ),
    ...requirements.flatMap(({ resource, outboundMovementRequirement: move }) =>
      move ? { move, resource, text: `From the job at ${timeOf(move.originAtMin)}` } : [],
    ),
  ];
  if (moves.length === 0) return null;

  return (
    <CardSection title="Equipment Moves" summary={moves.length}>
      <List aria-label="Equipment moves" size="sm">
        {moves.map(({ move, resource, text }) => (
          <ListItem key={move.id} title={resource?.nickname ?? 'Equipment'} subtitle={text}>
            {move.note && <p className="text-xs wrap-anywhere text-ink-muted">{move.note}</p>}
          </ListItem>
        ))}
      </List>
    </CardSection>
  );
});
