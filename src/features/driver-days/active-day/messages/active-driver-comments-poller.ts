import { cached } from '@core/reactive/cached';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { poll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { QuickReplyFlash } from '@features/hauling/quick-reply/quick-reply-flash';
import { commentsOn } from '@features/record-controls/comments/comments-on';
import { CommentsTracking } from '@features/record-controls/comments/comments-tracking';
import { sortByDate } from '@lib/dates/compare-dates';
import type { Flash } from '@platform/flash/flash';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Page } from '@platform/page/page';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { COMMENT_SAVE_INCLUDES } from '@records/comments/comment';
import { SessionUser } from '@session/user/session-user';
import type { DayProps } from '../active-day';

const WITHOUT_COMMENTS_MS = 30_000;
const WITH_COMMENTS_MS = 60_000;

type Comment = RecordOf<'comment'>;

/** Polls for comments on the driver's days. Each new one shows in a notice, from which the driver can answer. */
export class ActiveDriverCommentsPoller extends ViewState<DayProps> {
  private hasSeenFirstLoad = false;
  /** By the id of the comment. */
  private readonly notices = new Map<string, Pick<Flash, 'message' | 'exitMessage'>>();

  /** While the page is visible, this goes on although nobody touches it, because a driver at the wheel only hears the phone. */
  private readonly pollTask = task(this, { policy: 'restartable' }, function* (every: number): Flow {
    const isGated = () => this.use(Page).isHidden;
    yield* poll(this, { every, isGated }, () => this.props.day.fetchCommentsForDriverDaysTask.perform());
  });

  override setUp(): void {
    this.watch(() => this.commentsPollingFrequency, this.pollTask.start);
    this.watch(
      () => this.props.day.haveCommentsLoaded && this.comments.map(({ id, body }) => [id, body]),
      (loaded) => {
        if (!loaded) return;
        this.followChanges();
        this.announceNew();
      },
    );
  }

  /** Oldest first. */
  @cached get comments(): Comment[] {
    return sortByDate(
      this.props.day.driverDays
        .flatMap(commentsOn)
        .filter((comment) => !comment.doNotNotify && comment.isVisible),
      'createdAt',
    );
  }

  private get commentsPollingFrequency(): number {
    return this.comments.length > 0 ? WITH_COMMENTS_MS : WITHOUT_COMMENTS_MS;
  }

  /**
   * Replaces the notices of comments that the office has corrected, and removes those of deleted ones. Otherwise, a driver would
   * answer "Got it" to the wrong gate, while the office reads the right one above the answer.
   */
  private followChanges(): void {
    for (const [id, notice] of this.notices) {
      const comment = this.comments.find((each) => each.id === id);
      if (comment && (comment.body ?? '') === notice.message) continue;

      notice.exitMessage();
      this.notices.delete(id);
      if (comment) this.announce(comment);
    }
  }

  /**
   * Drivers also get a notice of what came since they last opened the page, because the card is far down on a phone. On an earlier day,
   * "Come to gate 3" is over, and the notice would not say so.
   */
  private announceNew(): void {
    const { userId } = this.use(SessionUser);
    const tracking = this.use(CommentsTracking);
    const unseen = this.comments.filter(({ id }) => !tracking.isSeen(id));
    const { driverDays, props } = this.props.day;
    const isOwnDay = driverDays.every(({ driverId }) => driverId === userId);
    const isOver = props.date < this.use(DateTimeFormatter).readersToday();

    if (this.hasSeenFirstLoad || (isOwnDay && !isOver && tracking.hasBeenUsed))
      for (const comment of unseen) if (comment.createdById !== userId) this.announce(comment);

    tracking.markSeen(unseen.map(({ id }) => id));
    this.hasSeenFirstLoad = true;
  }

  private announce({ id, body, createdBy, commentableId }: Comment): void {
    const store = this.use(Store);
    const to = {
      commentableModelName: 'trucker-shift-set',
      commentableId,
      createdById: this.use(SessionUser).userId,
    };

    const notice = this.use(FlashMessages).add({
      type: 'comment',
      label: createdBy?.name ?? undefined,
      message: body ?? '',
      sound: true,
      sticky: true,
      view: QuickReplyFlash,
      data: {
        isActiveDriver: true,
        createComment: (reply) =>
          saveValues(store.create('comment', to), { body: reply }, { include: COMMENT_SAVE_INCLUDES }),
      },
    });
    this.notices.set(id, notice);
  }
}
