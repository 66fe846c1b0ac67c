import { routeView } from '@core/router/route-view';
import { FileAttachments } from '@features/record-controls/attachments/file-attachments';
import { CommentThread } from '@features/record-controls/comments/comment-thread';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { TRUCKER } from '@session/navigation/perspectives';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { TextLink } from '@ui/navigation/text-link';
import { MenuItem } from '@ui/overlays/menu';
import { RecordPage } from '@ui/page/record-page';
import { StatusBadge } from '@ui/status/status-badge';
import { Markdown } from '@ui/text/markdown';
import { useState } from 'react';
import { type Decision, DecisionDialog } from '../decisions';
import { IncidentRequestRoute } from './incident-requests.route';

export const IncidentRequestView = routeView(IncidentRequestRoute, ({ modelTask }) => {
  const formatWhen = useFormatWhen();
  const [decision, setDecision] = useState<Decision>();

  return (
    <RecordPage
      from={modelTask}
      title="Incident Request"
      icon="incident"
      header={(request) => ({
        subtitle: request.createdBy?.name,
        status: <StatusBadge status={request.status} />,
        actions: request.status === 'submitted' && (
          <>
            <Btn onClick={() => setDecision('reject')}>Reject</Btn>
            <Btn variant="primary" icon="check" onClick={() => setDecision('approve')}>
              Approve
            </Btn>
          </>
        ),
        menu: request.isOpen && (
          <MenuItem icon="ban" isDestructive onClick={() => setDecision('cancel')}>
            Cancel Request
          </MenuItem>
        ),
      })}
    >
      {(request) => {
        const { tenderJobScheduleShift: shift, incidentId } = request;
        const timeOf = (at: Date | null | undefined) => formatWhen(at, { timeZone: zoneOf(request) });

        return (
          <>
            {incidentId && (
              <AlertBox tone="green" icon="check">
                Recorded as{' '}
                <TextLink to="browse.incidents.show" params={{ incident_id: incidentId }}>
                  Incident #{incidentId}
                </TextLink>
              </AlertBox>
            )}
            <Card title="What Happened">
              {request.description && (
                <CardBody>
                  <Markdown text={request.description} keepLineBreaks />
                </CardBody>
              )}
              <CardRow label="Start">{timeOf(request.startAt)}</CardRow>
              <CardRow label="End" valueIfBlank="Ongoing">
                {timeOf(request.endAt)}
              </CardRow>
              <CardRow label="Shift">
                {shift?.acceptedTruckerId && (
                  <TextLink
                    to={`${TRUCKER}.shifts.show`}
                    params={{ trucker_id: shift.acceptedTruckerId, shift_id: shift.id }}
                  >
                    {timeOf(shift.startAt) || 'Shift'}
                  </TextLink>
                )}
              </CardRow>
              <CardRow label="Trucker">{shift?.acceptedTrucker?.companyName}</CardRow>
              <CardRow label="Customer">{request.customer?.companyName}</CardRow>
              <CardRow label="Assignee">{request.assignee?.name}</CardRow>
            </Card>
            <FileAttachments of={request} />
            <CommentThread on={request} />
            {decision && <DecisionDialog {...{ request, decision }} onClose={() => setDecision(undefined)} />}
          </>
        );
      }}
    </RecordPage>
  );
});
