import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Run } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';

type Comment = RecordOf<'comment'>;

export function fetchPlanComments(
  { app }: Pick<Owner, 'app'>,
  planId: string,
  changedSince?: Date,
): Run<Comment[]> {
  return app.use(QueryAll).perform('comment', {
    filter: {
      commentable: `JobProductionPlan|${planId}`,
      ...(changedSince && { 'updated-at-min': changedSince.toISOString() }),
    },
    include: 'commentable,created-by,file-attachments',
  });
}

/** Ids repeat across types, so the type is compared too. */
export function commentsOnPlan(comments: readonly Comment[], planId: string): Comment[] {
  return comments.filter(
    (comment) =>
      comment.commentableModelName === 'job-production-plan' &&
      comment.commentableId === planId &&
      !comment.isNew &&
      comment.isVisible,
  );
}
