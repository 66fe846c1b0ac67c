import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import { uniq } from '@lib/lists/uniq';
import { Clock } from '@platform/clock/clock';
import { CommentsTrackingStorage } from '@platform/storage/comments-tracking-storage';

const MAX_SEEN_IDS = 1000;

/** The comments that this browser has shown, so that a notice of a new one is not repeated. */
export class CommentsTracking extends Service {
  readonly #storage = this.use(CommentsTrackingStorage);

  constructor(app: App) {
    super(app);

    // Waits, because the first use may be during a render, which must not change observed values.
    queueMicrotask(() => this.#keepNewest());
  }

  get seenCommentIds(): readonly string[] {
    const stored = this.#storage.get('seenCommentIds');

    return Array.isArray(stored) ? stored.map(String) : [];
  }

  /** Whether `markSeen` was called before in this browser. Otherwise, old comments would count as new on a new phone. */
  get hasBeenUsed(): boolean {
    return Boolean(this.#storage.get('lastSeenCommentsAt'));
  }

  isSeen(id: string): boolean {
    return this.seenCommentIds.includes(id);
  }

  markSeen(ids: string | readonly string[]): void {
    this.#storage.set('seenCommentIds', uniq([...this.seenCommentIds, ...[ids].flat()]));
    this.#storage.set('lastSeenCommentsAt', this.use(Clock).now());
  }

  #keepNewest(): void {
    const newestFirst = this.seenCommentIds.toSorted((a, b) => Number(b) - Number(a));

    this.#storage.set('seenCommentIds', newestFirst.slice(0, MAX_SEEN_IDS));
  }
}
