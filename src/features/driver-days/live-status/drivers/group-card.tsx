import { groupToMap } from '@lib/lists/group-by';
import { countOf } from '@lib/text/pluralize';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { Tooltip } from '@ui/overlays/tooltip';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { DriverDayGroup } from '../driver-entries';
import type { BoardProps } from '../status-board';
import { DriverRow } from './driver-row';

interface Props extends BoardProps {
  group: DriverDayGroup;
}

export const GroupCard = observer(function GroupCard({ group, board }: Props) {
  const isOpen = board.isOpen(group);

  return (
    <Card
      title={group.title}
      subtitle={countOf(group.entries.length, 'driver')}
      actions={
        <>
          <UnseenComments group={group} board={board} />
          <TrackingColors group={group} board={board} />
          <Btn
            size="sm"
            variant="ghost"
            icon={isOpen ? 'chevron-up' : 'chevron-down'}
            aria-label={isOpen ? `Close ${group.title}` : `Open ${group.title}`}
            aria-expanded={isOpen}
            onClick={() => board.toggleGroup(group)}
          />
        </>
      }
    >
      {isOpen && (
        <ul aria-label={group.title} className="@container divide-y">
          {group.entries.map((entry) => (
            <DriverRow key={entry.driverId} entry={entry} board={board} />
          ))}
        </ul>
      )}
    </Card>
  );
});

const UnseenComments = observer(function UnseenComments({ group, board }: Props) {
  const count = board.unseenComments(group.entries.flatMap(({ shifts }) => shifts)).length;

  return count > 0 && <Badge tone="blue" icon="comment">{`${count} new`}</Badge>;
});

const COLOR_LABELS = { green: 'live', yellow: 'seen lately', grey: 'not tracked' };

/** Counts the group's drivers who are live, were seen lately or are not tracked. A click on a count picks those drivers. */
const TrackingColors = observer(function TrackingColors({ group, board }: Props) {
  const { positions } = board.status;
  const [pickedColor, setPickedColor] = useState<string | null>(null);
  const estimates = group.entries.flatMap(({ driverId }) => positions.of(driverId) ?? []);
  const byColor = groupToMap(estimates, ({ trackingStatus }) => trackingStatus.statusColor);

  function pick(color: string, driverIds: readonly string[]) {
    const isPicked = color === pickedColor;

    board.screen.setDriverIds(isPicked ? [] : driverIds);
    setPickedColor(isPicked ? null : color);
  }

  return [...byColor].map(([color, ofColor]) => (
    <Tooltip key={color} content={`Pick those who are ${COLOR_LABELS[color]}`}>
      <Badge
        tone={color}
        hasDot
        onClick={() =>
          pick(
            color,
            ofColor.flatMap(({ userId }) => userId ?? []),
          )
        }
      >
        {`${ofColor.length} ${COLOR_LABELS[color]}`}
      </Badge>
    </Tooltip>
  ));
});
