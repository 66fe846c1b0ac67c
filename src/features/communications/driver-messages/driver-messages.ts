import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { FindAndLoadMissing } from '@data/caches/find-and-load-missing';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { poll } from '@data/polling/poll';
import { Server } from '@data/server/server';
import { CommentAlert } from '@features/driver-days/live-status/comment-alert';
import { CommentsTracking } from '@features/record-controls/comments/comments-tracking';
import { addDays } from '@lib/dates/day';
import { chunk } from '@lib/lists/chunk';
import { sortByDescending } from '@lib/lists/sort-by';
import { randomId } from '@lib/text/random-id';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { IdleDetector } from '@platform/idle/idle-detector';
import { LocalSettings } from '@platform/storage/local-settings';
import { COMMENT_SAVE_INCLUDES } from '@records/comments/comment';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

const GROUP = 'driverMessages';

/** A driver may write after work on a Friday, and dispatch reads it after a long weekend. */
const DAYS_AROUND = 4;
const DAYS_PER_REQUEST = 100;

type Comment = RecordOf<'comment'>;

/** Watches what chosen drivers write on their days, from anywhere in the client. The choice is kept on the device. */
export class DriverMessages extends Service {
  /** Newest first. */
  @tracked accessor messages: readonly Comment[] = [];
  /** Milliseconds between two checks. A new value holds from the next pause on. */
  @tracked accessor pollFrequency = 120_000;
  @tracked accessor lastUpdatedAt: Date | undefined;
  /** When the messages were checked before `lastUpdatedAt`. */
  @tracked accessor previousUpdatedAt: Date | undefined;
  /** When the user last opened the list of messages. */
  @tracked accessor lastSeenAt: Date | undefined;

  private readonly settings = this.use(LocalSettings);
  private readonly tracking = this.use(CommentsTracking);
  private readonly idleDetector = this.use(IdleDetector);
  private readonly tabId = randomId();

  private readonly alert = new CommentAlert(this, {
    isOn: () => this.shouldNotify,
    hasSound: () => this.shouldNotifyWithSound,
    // What the first load finds was written while the page was closed.
    isUserAway: () => this.idleDetector.isUserIdle || !this.previousUpdatedAt,
    since: this.settings.getSetting<string>(GROUP, 'lastCheckedAt'),
  });

  /** Starts again when the user chooses other drivers. */
  readonly watchTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const isGated = () => !this.isWaitingForSound;
    yield* poll(this, { every: () => this.pollFrequency, isGated, startsAtOnce: true }, () =>
      this.loadTask.perform(),
    );
  });

  /** `watchTask` goes on after a failure, so the card shows the failure of this task. */
  readonly loadTask = task(this, () => this.loadMessages());

  get driverIds(): readonly string[] {
    return this.idsIn('drivers');
  }

  get truckerIds(): readonly string[] {
    return this.idsIn('truckers');
  }

  get shouldNotify(): boolean {
    return this.settings.isOn(GROUP, 'shouldNotify');
  }

  get shouldNotifyWithSound(): boolean {
    return this.settings.isOn(GROUP, 'shouldNotifyWithSound');
  }

  /**
   * Whether to go on while nobody touches the client, because the user works elsewhere and waits for the sound. Of several tabs, only
   * the last one that they used goes on. Otherwise, each message would sound in every tab.
   */
  private get isWaitingForSound(): boolean {
    const isLastUsed = this.settings.getSetting(GROUP, 'lastUsedTab') === this.tabId;

    return isLastUsed && this.shouldNotify && this.shouldNotifyWithSound;
  }

  get unseen(): Comment[] {
    return this.messages.filter(({ id }) => !this.tracking.isSeen(id));
  }

  readonly watch = (driverIds: readonly string[]): void => this.choose('drivers', driverIds);
  readonly narrowTo = (truckerIds: readonly string[]): void => this.choose('truckers', truckerIds);

  readonly toggleShouldNotify = (): void => this.settings.toggleSetting(GROUP, 'shouldNotify');

  /** Turning on the sound also turns on the notices. Otherwise nobody would know what the sound means. */
  readonly toggleShouldNotifyWithSound = (): void => {
    if (!this.shouldNotify) this.toggleShouldNotify();
    this.settings.toggleSetting(GROUP, 'shouldNotifyWithSound');
  };

  readonly updateLastSeenAt = (): void => {
    this.lastSeenAt = this.use(Clock).now();
    this.alert.clear();
  };

  readonly markAllAsSeen = (): void => {
    this.tracking.markSeen(this.messages.map(({ id }) => id));
    this.alert.clear();
  };

  private idsIn(key: string): readonly string[] {
    const stored = this.settings.getSetting(GROUP, key);

    return Array.isArray(stored) ? stored.map(String) : [];
  }

  private choose(key: string, ids: readonly string[]): void {
    this.settings.setSetting(GROUP, key, ids);
    this.watchTask.start();
  }

  private *loadMessages(): Flow {
    if (this.shouldNotifyWithSound && !this.idleDetector.isUserIdle)
      this.settings.setSetting(GROUP, 'lastUsedTab', this.tabId);

    const queryAll = this.use(QueryAll);
    const today = this.use(NavHierarchy).today;
    const { driverIds, truckerIds } = this;

    // Loads the names of drivers who have no driver day now. Otherwise the picker would show them without a name.
    const missing = this.use(FindAndLoadMissing);
    yield* orIfFailed(missing.all('user', driverIds), undefined);
    yield* orIfFailed(missing.all('trucker', truckerIds), undefined);

    const days =
      driverIds.length === 0
        ? []
        : yield* queryAll.perform('trucker-shift-set', {
            filter: {
              driver: driverIds,
              ...(truckerIds.length > 0 && { trucker: truckerIds }),
              'start-on-min': addDays(today, -DAYS_AROUND),
              'start-on-max': addDays(today, DAYS_AROUND),
            },
            include: 'driver,trucker',
          });

    const comments: Comment[] = [];
    for (const batch of chunk(days, DAYS_PER_REQUEST))
      comments.push(
        ...(yield* queryAll.perform('comment', {
          filter: { commentable: `TruckerShiftSet|${batch.map(({ id }) => id).join('+')}` },
          include: COMMENT_SAVE_INCLUDES,
        })),
      );

    this.messages = sortByDescending(
      comments.filter(({ createdById }) => driverIds.includes(createdById ?? '')),
      'createdAt',
    );
    this.previousUpdatedAt = this.lastUpdatedAt;
    this.lastUpdatedAt = this.use(Clock).now();
    this.alert.follow(comments, days);
    // If the page reloads, the first check has to find the messages that may be unread. While the user is away, Driver Day Status shows them
    // for a few seconds only. Other pages show them in a notice that stays until the user closes it.
    const mayBeUnread =
      this.idleDetector.isUserIdle ||
      this.use(FlashMessages).queue.some(({ type, options }) => type === 'comment' && options.sticky);
    if (!mayBeUnread) this.settings.setSetting(GROUP, 'lastCheckedAt', this.use(Server).now());
  }
}
