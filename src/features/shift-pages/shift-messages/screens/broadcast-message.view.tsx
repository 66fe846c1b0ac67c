import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { ShiftRoute } from '@features/shifts/frame/shift.route';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Card, CardBody } from '@ui/cards/card';
import { RecordPage } from '@ui/page/record-page';
import { BroadcastMessageRoute } from './broadcast-message.route';

export const BroadcastMessageView = routeView(BroadcastMessageRoute, ({ modelTask }) => {
  const shift = useRoute(ShiftRoute).modelTask.value;
  const formatWhen = useFormatWhen();

  return (
    <RecordPage
      from={modelTask}
      title="Message"
      icon="bullhorn"
      width="narrow"
      header={({ summary, createdBy, createdAt }) => ({
        title: summary || 'Message',
        subtitle: [createdBy?.name, formatWhen(createdAt, { timeZone: shift && zoneOf(shift) })]
          .filter(Boolean)
          .join(' · '),
      })}
    >
      {({ message }) => (
        <Card>
          <CardBody className="wrap-anywhere whitespace-pre-line">{message}</CardBody>
        </Card>
      )}
    </RecordPage>
  );
});
