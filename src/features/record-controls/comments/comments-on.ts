import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { rereadOthers } from '@data/loading/reread-others';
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
  { modelName = classify(commentable.recordSchema.resource), changes = {} }: FetchOptions = {},
): Run<Comment[]> {
  const queryAll = commentable.use(QueryAll);

  return spawn(commentable, function* (): Flow<Comment[]> {
    const returned = yield* queryAll.perform('comment', {
      filter: { commentable: `${modelName}|${commentable.id}`, ...changes },
      include: 'commentable,created-by,file-attachments',
    });

    // Another page may have loaded a comment with its record, which a colleague has deleted since.
    if (!changes['updated-at-min'])
      yield* rereadOthers({ shown: commentsOn(commentable), returned }, (ids) =>
        queryAll.byIds('comment', ids),
      );

    return returned;
  });
}
