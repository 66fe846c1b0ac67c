import type { ErrorObject } from '@core/errors/server-error';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Loadable } from '@core/tasks/loadable';
import { settled } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { startPoll } from '@data/polling/poll';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { commentsOn, fetchCommentsOn } from './comments-on';

const DEFAULT_REFRESH_INTERVAL = 180_000;

type Comment = RecordOf<'comment'>;

export interface CommentsPollerProps {
  /** The record, or any light copy of it. */
  commentable: BaseModel | null | undefined;
  /** The record's type for the server's filter, if it is another than its own. Example: "Incident". */
  modelName?: string;
  refreshInterval?: number;
}

/** The comments on one record, oldest first, kept current while they are shown. */
export class CommentsPoller extends ViewState<CommentsPollerProps> implements Loadable<Comment[]> {
  private readonly load = computedTask(
    this,
    () => [this.props.commentable?.id, this.props.commentable?.modelName],
    function* () {
      const { commentable, modelName } = this.props;
      if (commentable?.id) yield* fetchCommentsOn(commentable, { modelName });
    },
  );

  override setUp(): void {
    const every = () => this.props.refreshInterval || DEFAULT_REFRESH_INTERVAL;

    startPoll(this, { every }, function* () {
      if (this.isSavingAny) return;

      this.load.retry();
      yield* settled(this.load.wait());
    });
  }

  get value(): Comment[] {
    const { commentable } = this.props;

    return commentable ? commentsOn(commentable) : [];
  }

  get isLoading(): boolean {
    return this.load.current.isLoading;
  }

  get errors(): readonly ErrorObject[] {
    return this.load.errors;
  }

  readonly retry = (): void => this.load.retry();

  private get isSavingAny(): boolean {
    return this.use(Store)
      .peekAll('comment')
      .some((comment) => comment.isSaveTaskRunning);
  }
}

export function useComments(props: CommentsPollerProps): CommentsPoller {
  return useViewState(CommentsPoller, props);
}
