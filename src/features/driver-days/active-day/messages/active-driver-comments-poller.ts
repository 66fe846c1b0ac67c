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
import { joinPresent } from '@lib/text/join';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Page } from '@platform/page/page';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { COMMENT_SAVE_INCLUDES } from '@records/comments/comment';
import { SessionUser } from '@session/user/session-user';
import { compareStructural, reaction } from 'mobx';
import type { DayProps } from '../active-day';

const WITHOUT_COMMENTS_MS = 30_000;
const WITH_COMMENTS_MS = 60_000;

type Comment = RecordOf<'comment'>;

const subjectOf = (commentId: string) => `comment ${commentId}`;

/**
 * What to mark as seen: the comment, and its latest correction. Drivers hear a correction even if they have closed the notice, because
 * they may be on the way to the wrong gate.
 */
const seenIdsOf = ({ id, isEdited, updatedAt }: Comment) =>
  isEdited ? [id, `${id}.${Number(updatedAt)}`] : [id];

/** Polls for comments on the driver's days. Each new one shows in a notice, from which the driver can answer. */
export class ActiveDriverCommentsPoller extends ViewState<DayProps> {
  private hasSeenFirstLoad = false;

  /** While the page is visible, this goes on although nobody touches it, because a driver at the wheel only hears the phone. */
  private readonly pollTask = task(this, { policy: 'restartable' }, function* (every: number): Flow {
    const isGated = () => this.use(Page).isHidden;
    yield* poll(this, { every, isGated }, () => this.props.day.fetchCommentsForDriverDaysTask.perform());
  });

  override setUp(): void {
    this.watch(() => this.commentsPollingFrequency, this.pollTask.start);
    this.watch(
      () => this.props.day.haveCommentsLoaded && this.comments.flatMap(seenIdsOf),
      (ids) => ids && this.announceNew(),
    );

    const withdrawDeleted = (_: unknown, former: readonly string[]) => {
      for (const id of former)
        if (!this.use(Store).peek('comment', id)) this.use(FlashMessages).withdraw(subjectOf(id));
    };
    this.onDestroy(
      reaction(() => this.comments.map(({ id }) => id), withdrawDeleted, { equals: compareStructural }),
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
   * Drivers also get a notice of what came since they last opened the page, because the card is far down on a phone. The page of an
   * earlier day does without, because its "Come to gate 3" is over.
   */
  private announceNew(): void {
    const { userId } = this.use(SessionUser);
    const tracking = this.use(CommentsTracking);
    const unseen = this.comments.filter((comment) => seenIdsOf(comment).some((id) => !tracking.isSeen(id)));
    const { driverDays, props } = this.props.day;
    const isOwnDay = driverDays.every(({ driverId }) => driverId === userId);
    const isOver = props.date < this.use(DateTimeFormatter).readersToday();

    if (this.hasSeenFirstLoad || (isOwnDay && !isOver && tracking.hasBeenUsed))
      for (const comment of unseen) this.announce(comment);

    tracking.markSeen(unseen.flatMap(seenIdsOf));
    this.hasSeenFirstLoad = true;
  }

  private announce({ id, body, createdAt, createdBy, createdById, commentableId }: Comment): void {
    const store = this.use(Store);
    const { userId } = this.use(SessionUser);
    if (createdById === userId) return;

    const to = { commentableModelName: 'trucker-shift-set', commentableId, createdById: userId };

    this.use(FlashMessages).add({
      type: 'comment',
      // With the day, because "Come to gate 3" may still be open on the next morning.
      label: joinPresent([createdBy?.name, this.use(DateTimeFormatter).format(createdAt, 'ddd LT')], ' · '),
      message: body ?? '',
      subject: subjectOf(id),
      sound: true,
      sticky: true,
      view: QuickReplyFlash,
      data: {
        isActiveDriver: true,
        createComment: (reply) =>
          saveValues(store.create('comment', to), { body: reply }, { include: COMMENT_SAVE_INCLUDES }),
      },
    });
  }
}
