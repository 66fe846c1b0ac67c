import type { Owner } from '@core/services/owner';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import { Server } from '@data/server/server';
import { CommentsTracking } from '@features/record-controls/comments/comments-tracking';
import { addMinutes } from '@lib/dates/instant';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { TitleBar } from '@session/layout/title-bar';
import { SessionUser } from '@session/user/session-user';
import { DisplaySettings } from './display-settings';

const NOTICE_MS = 15_000;

/** The comments of a new assignment may load a little later than those of the others. */
const OVERLAP_MINUTES = 2;

type Comment = RecordOf<'comment'>;

interface CommentedDay {
  id: string;
  driverId: Maybe<string>;
}

/** The comments that already had a notice. Several parts of a page may follow the same driver. */
class AnnouncedComments extends Service {
  readonly ids = new Set<string>();
}

interface CommentAlertOptions {
  isOn?: () => boolean;
  hasSound?: () => boolean;
  /** While this returns true, one notice gathers the comments, and stays until the user closes it. */
  isUserAway?: () => boolean;
  /** A time as JSON. Comments that were written later are new at the first load, too. Without it, none is. */
  since?: Maybe<string>;
}

/** Tells the user about a driver's new comment, with a notice and in the tab's title. So they notice it on another page, too. */
export class CommentAlert {
  #known = new Set<string>();
  #followedDays = new Set<string>();
  #followedAt: Date | undefined;

  constructor(
    private readonly owner: Owner,
    private readonly options: CommentAlertOptions = {},
  ) {
    owner.onDestroy(() => this.clear());
  }

  /**
   * Comments that a driver day had when it was first loaded are not new, unless they were written since the last load: a driver may
   * answer a new assignment at once.
   */
  follow(comments: readonly Comment[], days: readonly CommentedDay[]): void {
    const { userId } = this.owner.use(SessionUser);
    const since = this.#followedAt
      ? addMinutes(this.#followedAt, -OVERLAP_MINUTES)
      : this.options.since && new Date(this.options.since);
    const news = comments.filter(
      ({ id, commentableId, createdById, createdAt }) =>
        !this.#known.has(id) &&
        (this.#followedDays.has(commentableId ?? '') || (since && createdAt && createdAt > since)) &&
        createdById !== userId &&
        days.some((day) => day.id === commentableId && day.driverId === createdById),
    );

    this.#known = new Set(comments.map(({ id }) => id));
    this.#followedDays = new Set(days.map(({ id }) => id));
    this.#followedAt = this.owner.use(Server).now();
    if (news.length === 0 || this.options.isOn?.() === false) return;

    this.owner.use(TitleBar).tabNotice = `${news.length} NEW`;
    for (const comment of news)
      if (!this.owner.use(CommentsTracking).isSeen(comment.id)) this.#announce(comment);
  }

  clear(): void {
    this.owner.use(TitleBar).tabNotice = null;
  }

  #announce(comment: Comment): void {
    const { ids } = this.owner.use(AnnouncedComments);
    if (ids.has(comment.id)) return;
    ids.add(comment.id);

    const flashMessages = this.owner.use(FlashMessages);
    const label = comment.createdBy?.name ?? undefined;
    const message = comment.body ?? '';
    const notice = {
      type: 'comment',
      sound: this.options.hasSound?.() ?? !this.owner.use(DisplaySettings).isHidden('isMuted'),
    };

    if (this.options.isUserAway?.())
      flashMessages.warnOfEach('New messages:', joinPresent([label, message], ': '), notice);
    else flashMessages.add({ ...notice, label, message, timeout: NOTICE_MS });
  }
}
