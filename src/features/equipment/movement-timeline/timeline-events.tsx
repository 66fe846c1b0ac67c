import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { tripLink } from '@features/equipment/dispatching/trip-link';
import { sortBy } from '@lib/lists/sort-by';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Badge } from '@ui/badges/badge';
import { Icon } from '@ui/icons/icon';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { TextLink } from '@ui/navigation/text-link';
import { EmptyState } from '@ui/states/empty-state';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';

interface Props {
  moves: readonly RecordOf<'equipment-movement-requirement'>[];
  isHidingIncompleteStops: boolean;
}

/** Lists a machine's pickups and drops, by the time at which they happened or are due. */
export const TimelineEvents = observer(function TimelineEvents({ moves, isHidingIncompleteStops }: Props) {
  const formatWhen = useFormatWhen();
  const { timeZoneId: timeZone } = useService(NavHierarchy);

  const events = sortBy(
    moves
      .flatMap((move) => move.stopRequirements)
      .filter(({ stopCompletion }) => stopCompletion || !isHidingIncompleteStops),
    ({ stopCompletion, dueAt }) => stopCompletion?.completedAt ?? dueAt,
  );
  const waiting = isHidingIncompleteStops
    ? []
    : moves.filter(({ stopRequirements: ties }) => ties.length === 0);
  const time = (at: Date | null | undefined) => formatWhen(at, { timeZone });

  if (events.length + waiting.length === 0)
    return <EmptyState isCompact title="No completed stops on these days" />;

  return (
    <List aria-label="Stops">
      {events.map((event) => {
        const { id, kind, stop, stopCompletion, dueAt } = event;

        return (
          <ListItem
            key={id}
            leading={
              <Icon name={kind === 'origin' ? 'arrow-up' : 'arrow-down'} className="text-ink-subtle" />
            }
            title={`${kind === 'origin' ? 'Pick up at' : 'Drop at'} ${stop?.location?.name ?? 'no place'}`}
            subtitle={
              <Facts
                of={[
                  stopCompletion ? time(stopCompletion.completedAt) : `Due ${time(dueAt)}`,
                  stopCompletion?.createdBy?.name,
                  stop?.trip && (
                    <TextLink key="trip" {...tripLink(stop.trip)}>
                      Trip
                    </TextLink>
                  ),
                ]}
              />
            }
            aside={!stopCompletion && <Badge tone="orange">Not completed</Badge>}
          />
        );
      })}
      {waiting.map((move) => (
        <ListItem
          key={move.id}
          leading={<Icon name="clock" className="text-ink-subtle" />}
          title={`${move.origin?.name ?? 'Not set'} to ${move.destination?.name ?? 'Not set'}`}
          subtitle={`Due ${time(move.destinationAtMax)}`}
          aside={<Badge>On no trip</Badge>}
        />
      ))}
    </List>
  );
});
