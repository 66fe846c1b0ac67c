import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { LocationEstimateOption } from '@features/driver-movement/tracks/location-estimate-option';
import { CommentEntry } from '@features/record-controls/comments/comment-entry';
import { CommentsTracking } from '@features/record-controls/comments/comments-tracking';
import { sortBy } from '@lib/lists/sort-by';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { CardViewSwitch } from '@ui/cards/card-view-switch';
import { List } from '@ui/lists/list';
import { LoadedList } from '@ui/lists/loaded-list';
import { EmptyState } from '@ui/states/empty-state';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useHidden } from '../display-settings';
import type { BoardProps } from '../status-board';
import { DriversMap } from './drivers-map';

const VIEWS = [
  { value: 'comments', label: 'Comments' },
  { value: 'positions', label: 'Positions' },
] as const;

type View = (typeof VIEWS)[number]['value'];

/** Shows the drivers on a map, and below it their comments or positions. It stays in view beside the rows. */
export const DriversPanel = observer(function DriversPanel({ board }: BoardProps) {
  const [view, setView] = useState<View>('comments');
  const isMapHidden = useHidden('isHidingGroupMap');
  const hasComments = board.status.commentsOf(board.status.driverDays).length > 0;

  return (
    <aside
      aria-label="Map and comments"
      className="flex min-w-0 flex-col gap-4 lg:sticky lg:top-title-bar lg:h-[calc(100dvh-170px)]"
    >
      {!isMapHidden && <DriversMap board={board} />}
      <div
        className={cn(
          'min-h-0 overflow-y-auto',
          isMapHidden ? 'grow' : hasComments || view === 'positions' ? 'lg:basis-1/2' : 'lg:basis-[150px]',
          'shrink-0',
        )}
      >
        <Card shouldAnimate={false}>
          <CardViewSwitch aria-label="Below the map" options={VIEWS} selected={view} onSelect={setView}>
            {view === 'comments' && <MarkSeen board={board} />}
          </CardViewSwitch>
          {view === 'comments' ? <Comments board={board} /> : <Positions board={board} />}
        </Card>
      </div>
    </aside>
  );
});

const MarkSeen = observer(function MarkSeen({ board }: BoardProps) {
  const tracking = useService(CommentsTracking);
  const unseen = board.unseenComments(board.shifts);
  if (unseen.length === 0) return null;

  function markSeen() {
    tracking.markSeen(unseen.map(({ id }) => id));
    board.status.commentAlert.clear();
  }

  return (
    <Btn size="sm" icon="check" onClick={markSeen}>
      {`Mark ${unseen.length} As Seen`}
    </Btn>
  );
});

const Comments = observer(function Comments({ board }: BoardProps) {
  const { status } = board;

  /** The driver on whose day somebody else has commented. */
  function addresseeOf({ commentableId, createdById }: RecordOf<'comment'>) {
    const driver = status.driverDays.find(({ id }) => id === commentableId)?.driver;
    return driver?.id === createdById ? null : driver?.name;
  }

  return (
    <LoadedList
      aria-label="Comments of the day"
      from={status.comments}
      items={status.commentsOf(status.driverDays)}
      empty={{ isCompact: true, title: 'No comments yet' }}
    >
      {(comment) => <CommentEntry comment={comment} addressee={addresseeOf(comment)} />}
    </LoadedList>
  );
});

const Positions = observer(function Positions({ board }: BoardProps) {
  const { positions } = board.status;
  const shown = board.entries.flatMap((entry) => {
    const estimate = positions.of(entry.driverId);
    return estimate ? [{ estimate, entry }] : [];
  });
  if (shown.length === 0) return <EmptyState isCompact title="Nobody sends a position now" />;

  return (
    <List aria-label="Drivers on the map">
      {sortBy(shown, ({ entry }) => entry.driverName).map(({ estimate, entry }) => (
        <LocationEstimateOption
          key={entry.driverId}
          userLocationEstimate={estimate}
          driverName={entry.driverName}
          selectedDriverLocationEstimate={board.isPicked(entry.driverId) ? estimate : undefined}
          selectSelectedDriverId={() => board.pick(entry.driverId)}
        />
      ))}
    </List>
  );
});
