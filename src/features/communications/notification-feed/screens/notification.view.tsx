import { routeView } from '@core/router/route-view';
import { useMessageTime } from '@features/communications/user-messages/message-time';
import { humanize } from '@lib/text/casing';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { RecordPage } from '@ui/page/record-page';
import { NotificationRoute } from './notification.route';

export const NotificationView = routeView(NotificationRoute, ({ modelTask }) => {
  const messageTime = useMessageTime();

  return (
    <RecordPage
      from={modelTask}
      title="Notification"
      header={({ id }) => ({ title: `Notification #${id}` })}
      icon="inbox"
      width="narrow"
    >
      {({ post }) => (
        <Card>
          <CardRow label="Creator">{humanize(post?.creatorName)}</CardRow>
          <CardRow label="Message">
            <span className="wrap-anywhere whitespace-pre-line">{post?.textContent}</span>
          </CardRow>
          <CardRow label="Sent At">{messageTime(post?.publishedAt, 'LLL')}</CardRow>
        </Card>
      )}
    </RecordPage>
  );
});
