import { routeView } from '@core/router/route-view';
import { DEFAULT_TIME_ZONE_ID } from '@lib/dates/instant';
import { humanize } from '@lib/text/casing';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { RecordPage } from '@ui/page/record-page';
import { NotificationRoute } from './notification.route';

export const NotificationView = routeView(NotificationRoute, ({ modelTask }) => {
  const formatDateTime = useFormatDateTime();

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
          <CardRow label="Sent At">
            {formatDateTime(post?.publishedAt, 'LLL', { timeZone: DEFAULT_TIME_ZONE_ID })}
          </CardRow>
        </Card>
      )}
    </RecordPage>
  );
});
