import { useViewState } from '@core/views/use-view-state';
import { BroadcastForm } from '@features/plans/broadcasts/broadcast-form';
import { CommentForm } from '@features/record-controls/comments/comment-form';
import { zoneOf } from '@records/zones/zone-of';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { Card, CardBody } from '@ui/cards/card';
import { ServerErrors } from '@ui/errors/server-errors';
import { List } from '@ui/lists/list';
import { LoadingRows } from '@ui/loading/loading-rows';
import { AnimatedMoves } from '@ui/motion/animated-moves';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { type ActivityFeedProps, ActivityFeedState, type FeedView } from './activity-feed-state';
import { FeedEntry } from './feed-entry';

const VIEWS = [
  { value: 'comments_only', label: 'Messages' },
  { value: 'all', label: 'All changes' },
] as const;

const FORMS = [
  { value: 'comment', label: 'Comment', icon: 'comment' },
  { value: 'broadcast', label: 'Broadcast', icon: 'bullhorn' },
] as const;

/** Shows a plan's history, newest first, below the forms for comments and messages. */
export function ActivityFeed(props: ActivityFeedProps) {
  // The key clears the loaded entries and unsent texts when another plan is shown.
  return <FeedOfPlan key={props.plan.id} {...props} />;
}

const FeedOfPlan = observer(function FeedOfPlan(props: ActivityFeedProps) {
  const feed = useViewState(ActivityFeedState, props);
  const [selectedFormView, setSelectedFormView] = useState<'comment' | 'broadcast'>('comment');
  const [selectedUserIds, setSelectedUserIds] = useState<readonly string[]>([]);

  const { plan, canViewAll } = props;
  const { items, errors } = feed;
  const recipients = feed.feedPlan?.defaultBroadcastMessageRecipients ?? [];

  return (
    <Card
      title="Activity"
      actions={
        canViewAll && (
          <BtnGrp
            aria-label="Activity shown"
            size="sm"
            options={VIEWS}
            selected={feed.selectedView}
            onSelect={(view: FeedView) => (feed.selectedView = view)}
          />
        )
      }
    >
      <CardBody className="grid grid-cols-1 gap-3 print:hidden">
        <BtnGrp
          aria-label="Write"
          size="sm"
          className="justify-self-start"
          options={FORMS}
          selected={selectedFormView}
          onSelect={setSelectedFormView}
        />

        {/* Both forms stay mounted. Otherwise, switching to the other form would lose the typed text. */}
        <div hidden={selectedFormView !== 'comment'}>
          <CommentForm on={plan} offersRecap />
        </div>
        <div hidden={selectedFormView !== 'broadcast'}>
          <BroadcastForm
            planId={plan.id}
            defaultRecipients={recipients}
            selectedUserIds={selectedUserIds}
            onSelectUserIds={setSelectedUserIds}
          />
        </div>
      </CardBody>

      {errors.length > 0 && (
        <CardBody>
          <ServerErrors errors={errors} onRetry={feed.fetchActivityFeed} />
        </CardBody>
      )}

      {feed.isFirstLoading ? (
        <LoadingRows count={3} />
      ) : items.length === 0 ? (
        errors.length === 0 && <EmptyState isCompact title="Nothing has happened yet" />
      ) : (
        <AnimatedMoves>
          <List aria-label="Activity">
            {items.map((item) => (
              <FeedEntry
                key={`${item.kind} ${item.key}`}
                item={item}
                timeZoneId={zoneOf(plan)}
                recipients={recipients}
              />
            ))}
          </List>
        </AnimatedMoves>
      )}
    </Card>
  );
});
