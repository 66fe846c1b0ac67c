import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { useMessageTime } from '@features/communications/user-messages/message-time';
import { humanize } from '@lib/text/casing';
import { UserRoute } from '@session/perspectives/user-route';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { Facts } from '@ui/text/facts';
import { FeedRoute } from './feed.route';

export const FeedView = routeView(FeedRoute, ({ modelTask }) => {
  const messageTime = useMessageTime();
  // A driver's phone may show this page again in the morning.
  useRefreshWhileShown(modelTask, { every: 5 * 60_000 });
  const { value: user, isLoading } = useRoute(UserRoute).modelTask;

  return (
    <PageLayout title="Notifications" subtitle={user?.name} icon="bell" width="narrow" {...{ isLoading }}>
      <LoadedList
        aria-label="Notifications"
        from={modelTask}
        empty={{
          icon: 'bell',
          title: 'No notifications yet',
          description: 'Whatever this user is notified of is kept here to read later.',
        }}
      >
        {({ id, post }) => (
          <ListItem
            icon="inbox"
            link={{ to: '~notification-feeds.show', params: { notification_id: id } }}
            title={post?.shortTextContent || post?.textContent}
            subtitle={<Facts of={[humanize(post?.creatorName), messageTime(post?.publishedAt)]} />}
          />
        )}
      </LoadedList>
    </PageLayout>
  );
});
