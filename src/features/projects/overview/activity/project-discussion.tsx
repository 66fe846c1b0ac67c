import type { RecordOf } from '@core/store/record-types';
import { useQueryAll } from '@data/loading/use-query-all';
import { PlanJumpLink } from '@features/plans/navigation/plan-jump-link';
import { FileAttachments } from '@features/record-controls/attachments/file-attachments';
import { CommentEntry } from '@features/record-controls/comments/comment-entry';
import { CommentThread } from '@features/record-controls/comments/comment-thread';
import { sortByDate } from '@lib/dates/compare-dates';
import { formatDayOfJob } from '@lib/labels/job-labels';
import { Card } from '@ui/cards/card';
import { Switch } from '@ui/inputs/switch';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

/** Shows the comments on a project, and the comments that the recaps of its plans quote. */
export const ProjectDiscussion = observer(function ProjectDiscussion({
  project,
}: {
  project: RecordOf<'project'>;
}) {
  const [includePlanComments, setIncludePlanComments] = useState(true);

  return (
    <>
      <CommentThread on={project} />
      <Card
        title="From the Plans' Recaps"
        icon="job-production-plan"
        actions={
          <Switch
            label="Include plan comments"
            value={includePlanComments}
            onChange={setIncludePlanComments}
            className="print:hidden"
          />
        }
      >
        {includePlanComments && <PlanComments projectId={project.id} />}
      </Card>
      <FileAttachments of={project} />
    </>
  );
});

const PlanComments = observer(function PlanComments({ projectId }: { projectId: string }) {
  const commentsForPlans = useQueryAll('comment', {
    filter: { 'job-production-plan-project': projectId, 'include-in-recap': true },
    include: 'commentable,created-by',
  });

  return (
    <LoadedList
      aria-label="From the plans' recaps"
      from={commentsForPlans}
      items={sortByDate(
        (commentsForPlans.value ?? []).filter((comment) => comment.isVisible),
        'createdAt',
      )}
      empty={{ title: 'No recap has a comment yet', isCompact: true }}
    >
      {(comment) => <CommentEntry comment={comment} subject={<PlanOf comment={comment} />} />}
    </LoadedList>
  );
});

const PlanOf = observer(function PlanOf({ comment: { commentable } }: { comment: RecordOf<'comment'> }) {
  return (
    commentable?.isA('job-production-plan') && (
      <PlanJumpLink plan={commentable}>{formatDayOfJob(commentable)}</PlanJumpLink>
    )
  );
});
