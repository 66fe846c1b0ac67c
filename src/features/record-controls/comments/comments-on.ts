import type { RecordOf } from '@core/store/record-types';
import type { Run } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import type { Changes } from '@data/polling/incremental-load';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { sortByDate } from '@lib/dates/compare-dates';
import { classify } from '@lib/text/casing';

type Comment = RecordOf<'comment'>;

/** The saved comments that the store holds on a record or a light copy of it, oldest first. */
export function commentsOn(commentable: BaseModel): Comment[] {
  const comments = commentable
    .use(Store)
    .peekAll('comment')
    .filter(
      (comment) =>
        isListed(comment) &&
        comment.commentableId === commentable.id &&
        // Compares the type as well, because records of two types may have the same id.
        comment.commentableModelName === commentable.recordSchema.resource,
    );

  return sortByDate(comments, 'createdAt');
}

interface FetchOptions {
  /** The record's type for the server's filter, if it is another than its own. Example: "Incident". */
  modelName?: string;
  changes?: Changes;
}

export function fetchCommentsOn(
  commentable: BaseModel,
  { modelName = classify(commentable.recordSchema.resource), changes }: FetchOptions = {},
): Run<Comment[]> {
  return commentable.use(QueryAll).perform('comment', {
    filter: { commentable: `${modelName}|${commentable.id}`, ...changes },
    include: 'commentable,created-by,file-attachments',
  });
}
