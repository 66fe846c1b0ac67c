import { routeView } from '@core/router/route-view';
import { humanize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import { AlertBox } from '@ui/alerts/alert-box';
import { Card, CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { RecordPage } from '@ui/page/record-page';
import { StatusBadge } from '@ui/status/status-badge';
import { Html } from '@ui/text/html';
import { useMessageTime } from '../message-time';
import { CommunicationRoute } from './communication.route';

export const CommunicationView = routeView(CommunicationRoute, ({ modelTask }) => {
  const messageTime = useMessageTime();

  return (
    <RecordPage from={modelTask} title="Communication" icon="envelope" width="narrow" header={() => ({})}>
      {(message) => (
        <>
          {message.hasErrors && (
            <AlertBox tone="red" title="Not delivered">
              {`${joinPresent(['The carrier responded with error', message.details?.error_code])}.`}
            </AlertBox>
          )}
          <Card>
            <CardRow label="To">{message.user?.name}</CardRow>
            <CardRow label="Kind">{message.messageType === 'Email' ? 'Email' : 'Text'}</CardRow>
            <CardRow label="About">{humanize(message.subjectModelName)}</CardRow>
            <CardRow label="Sent">{messageTime(message.messageSentAt)}</CardRow>
            <CardRow label="Delivery">
              <StatusBadge status={message.deliveryStatus} />{' '}
              {messageTime(message.messageDeliveryStatusUpdatedAt)}
            </CardRow>
          </Card>
          {(message.mailHtml || message.details?.mail_text) && (
            <Card title="Message">
              <CardBody>
                {message.mailHtml ? (
                  <Html html={message.mailHtml} />
                ) : (
                  <p className="wrap-anywhere whitespace-pre-line">{message.details?.mail_text}</p>
                )}
              </CardBody>
            </Card>
          )}
        </>
      )}
    </RecordPage>
  );
});
