import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { CommentThread } from '@features/record-controls/comments/comment-thread';
import { commentsOn } from '@features/record-controls/comments/comments-on';
import { observer } from 'mobx-react-lite';
import type { IncidentProps } from './incident-props';

/** Shows the comments on the request from which the incident was created, such as the reason for its approval. */
export const RequestComments = observer(function RequestComments({ incident }: IncidentProps) {
  const queryAll = useService(QueryAll);
  const shiftId = incident.tenderJobScheduleShiftId;

  const request = useComputedTask([incident.id, shiftId], function* ([incidentId, shift]) {
    if (!shift) return undefined;

    const requests = yield* queryAll.perform('incident-request', {
      filter: { 'tender-job-schedule-shift': shift, status: 'approved' },
      include: 'incident,comments,comments.created-by',
    });

    return requests.find((each) => each.incidentId === incidentId);
  }).value;

  return request && commentsOn(request).length > 0 ? (
    <CommentThread on={request} title="Comments on the Request" isReadOnly />
  ) : null;
});
