import type { ErrorObject } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { poll } from '@data/polling/poll';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { commentsOn, fetchCommentsOn } from './comments-on';

const DEFAULT_REFRESH_INTERVAL = 180_000;

type Comment = RecordOf<'comment'>;

export interface CommentsPollerProps {
  /** The record, or any light copy of it. */
  commentable: BaseModel | null | undefined;
  /** What the server's filter calls its type, when that is not its own: "Incident". */
  modelName?: string;
  refreshInterval?: number;
}

/** The comments on one record, oldest first, kept current while they are shown. */
export class CommentsPoller extends ViewState<CommentsPollerProps> implements Loadable<Comment[]> {
  @tracked private accessor hasLoaded = false;

  readonly queryTask = task(this, { policy: 'drop', captureErrors: true }, () => this.refresh());

  private readonly pollTask = task(this, { policy: 'restartable' }, function* (): Flow {
    this.hasLoaded = false;
    // A retry may still be asking for the last record's, and would keep this load from starting.
    this.queryTask.cancelAll();
    yield* this.queryTask.perform();

    const every = this.props.refreshInterval || DEFAULT_REFRESH_INTERVAL;
    yield* poll(this, { every }, () => this.refreshUnlessSaving());
  });

  override setUp(): void {
    this.watch(
      () => [this.props.commentable?.id, this.props.commentable?.modelName],
      () => this.pollTask.start(),
    );
  }

  get value(): Comment[] {
    const { commentable } = this.props;

    return commentable ? commentsOn(commentable) : [];
  }

  get isLoading(): boolean {
    return !this.hasLoaded && this.errors.length === 0;
  }

  get errors(): readonly ErrorObject[] {
    return this.queryTask.serverErrors;
  }

  readonly retry = (): void => this.queryTask.start();

  private *refreshUnlessSaving(): Flow {
    const isSaving = this.use(Store)
      .peekAll('comment')
      .some((comment) => comment.isSaveTaskRunning);

    if (!isSaving) yield* this.queryTask.perform();
  }

  private *refresh(): Flow {
    const { commentable, modelName } = this.props;

    if (commentable?.id) yield* fetchCommentsOn(commentable, { modelName });
    this.hasLoaded = true;
  }
}

export function useComments(props: CommentsPollerProps): CommentsPoller {
  return useViewState(CommentsPoller, props);
}
