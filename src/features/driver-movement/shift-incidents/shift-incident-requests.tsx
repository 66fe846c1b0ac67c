import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useQueryAll } from '@data/loading/use-query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { DecisionDialog, REQUEST_INCLUDES } from '@features/incidents/requests/decisions';
import { RequestListItem } from '@features/incidents/requests/request-list-item';
import { commentsOn } from '@features/record-controls/comments/comments-on';
import { markdownText } from '@lib/markup/markdown-text';
import { asNamed } from '@platform/translation/translated';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { LoadedList } from '@ui/lists/loaded-list';
import { MenuItem } from '@ui/overlays/menu';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { IncidentRequestDialog } from './incident-request-dialog';
import type { RequestedShift } from './incident-request-draft';

type Request = RecordOf<'incident-request'>;

/** Lists a driver's open requests on one shift, with a button to add another. */
export const ShiftIncidentRequests = observer(function ShiftIncidentRequests(shift: RequestedShift) {
  const { shiftId, createdById } = shift;
  const [editing, setEditing] = useState<{ request?: Request }>();
  const [cancelling, setCancelling] = useState<Request>();

  const loading = useQueryAll('incident-request', {
    filter: { 'tender-job-schedule-shift': shiftId, 'created-by': createdById },
    include: [...REQUEST_INCLUDES, 'comments', 'comments.created-by'],
  });
  useRefreshWhileShown(loading);

  const requests = useService(Store)
    .peekAll('incident-request')
    .filter(
      (each) =>
        !each.isNew &&
        each.isOpen &&
        each.tenderJobScheduleShiftId === shiftId &&
        each.createdById === createdById,
    );

  return (
    <>
      <Card title="Your Requests" subtitle="Dispatch decides whether an incident is recorded.">
        <LoadedList
          aria-label="Your requests"
          from={loading}
          items={requests}
          showsHeld
          empty={{
            title: 'No open requests',
            description: 'Held up, or broken down? Ask for it to be recorded.',
            isCompact: true,
          }}
        >
          {(request) => (
            <RequestListItem
              request={request}
              // Shows the description as the driver wrote it, and not translated.
              title={asNamed(markdownText(request.description)) || 'No description'}
              aside={<StatusBadge status={request.status} />}
              onClick={() => setEditing({ request })}
              menu={
                <MenuItem icon="ban" isDestructive onClick={() => setCancelling(request)}>
                  Cancel Request
                </MenuItem>
              }
            >
              <LastAnswer request={request} />
            </RequestListItem>
          )}
        </LoadedList>
        <CardBody>
          <Btn icon="plus" className="max-sm:w-full" onClick={() => setEditing({})}>
            Request Incident
          </Btn>
        </CardBody>
      </Card>

      {editing && <IncidentRequestDialog {...shift} {...editing} onClose={() => setEditing(undefined)} />}
      {cancelling && (
        <DecisionDialog request={cancelling} decision="cancel" onClose={() => setCancelling(undefined)} />
      )}
    </>
  );
});

/** Shows the dispatcher's latest comment, such as a question or the reason for sending the request back. */
const LastAnswer = observer(function LastAnswer({ request }: { request: Request }) {
  const answer = commentsOn(request).findLast(
    (comment) => comment.isVisible && comment.createdById !== request.createdById,
  );

  return answer ? (
    <p className="text-ink-muted">
      {answer.createdBy?.name}: {markdownText(answer.body)}
    </p>
  ) : null;
});
