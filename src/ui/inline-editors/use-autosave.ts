import { errorObjectsOf, isOutage } from '@core/errors/server-error';
import { isSameValue } from '@core/reactive/is-same-value';
import { tracked } from '@core/reactive/tracked';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep, waitUntil } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { toTheEnd } from '@data/persistence/to-the-end';
import { Tries } from '@data/persistence/tries';
import { Store } from '@data/store/store';
import { errorSentence } from '@lib/labels/error-sentence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { NetworkStatus } from '@platform/network/network-status';
import { Page } from '@platform/page/page';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { PageUser } from '@session/user/page-user';
import type { BoundField } from '@ui/forms/bound-field';
import { finish, type Step } from '@ui/forms/step';
import type { SaveState } from '@ui/inputs/input-props';
import { use } from 'react';
import { type AutosaveGroup, AutosaveGroupContext } from './autosave-group';
import { mayYetPass, StrandedDrafts } from './stranded-drafts';

export interface AutosaveOptions<Value> {
  label: string;
  /** The saved value. It shows unless the user has typed something else. */
  value: Value;
  /**
   * Saves the value. If it fails, it must restore the old value. `saveValues` does that. If it asks the user first, and they
   * answer "No", it returns false. The field then does not say "Saved".
   */
  save: (value: Value) => Step;
  /**
   * The record or row of the value. If another one takes its place, an unsaved draft is still saved to the former one. Without a
   * subject, a value that could not be saved may later replace a newer one.
   */
  subject?: unknown;
  /** Saves when the user has not typed for this many milliseconds. By default, it waits until the user leaves the field. */
  typingPause?: number;
}

interface Draft<Value> {
  readonly value: Value;
  readonly save: AutosaveOptions<Value>['save'];
  readonly subject: unknown;
  readonly label: string;
}

const SAVED_MARK_MS = 2500;

class Autosave<Value> extends ViewState<AutosaveOptions<Value> & { group: AutosaveGroup | null }> {
  @tracked private accessor draft: Draft<Value> | undefined;
  @tracked private accessor error: string | undefined;

  private lastSent: Draft<Value> | undefined;
  private endShowing: (() => void) | undefined;
  private readonly tries = new Tries();

  /** Why the last draft was not saved. */
  private failure: unknown;

  /** The last draft that got no response. It can be sent again, unlike one that was refused. */
  private undelivered: Draft<Value> | undefined;

  // This task does not belong to the view. So a save goes on after the editor has closed, and is undone if the server refuses it.
  private readonly saveTask = task({ app: this.app }, { policy: 'enqueue' }, (draft: Draft<Value>) =>
    this.save(draft),
  );

  /** Waits until the last draft is saved or given up. Until then, the user has not seen a colleague's new value. */
  private readonly closeTask = task({ app: this.app }, () => this.close());

  private readonly savedMarkTask = task(this, { policy: 'restartable' }, function* () {
    yield* sleep(SAVED_MARK_MS);
  });

  private readonly commitAfterPauseTask = task(
    this,
    { policy: 'restartable' },
    function* (milliseconds: number): Flow {
      yield* sleep(milliseconds);
      this.commit();
    },
  );

  private readonly retryOnReconnectTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const network = this.use(NetworkStatus);

    // A request may fail before the browser has noticed that it is offline.
    yield* waitUntil(() => network.isOffline);
    yield* waitUntil(() => !network.isOffline);
    this.retryUndelivered();
  });

  override setUp(): void {
    this.watch(
      () => this.props.subject,
      () => this.leave(),
    );
    this.watch(
      () => this.use(Page).isHidden,
      (isHidden) => isHidden && this.commit(),
    );
    this.onDestroy(() => this.leave());
    this.onDestroy(() => {
      if (this.endShowing) this.closeTask.start();
    });
    this.onDestroy(this.use(UnsavedWork).add(() => this.hasUnsavedDraft));
    this.onDestroy(this.use(PageUser).returns.add(() => this.retryUndelivered()));

    if (this.props.group) this.onDestroy(this.props.group.join(this));
  }

  get field(): BoundField<Value> {
    return {
      label: this.props.label,
      value: this.draft ? this.draft.value : this.props.value,
      error: this.error,
      saveState: this.saveState,
      onChange: this.change,
      onCommit: this.commit,
      onWithdraw: this.withdraw,
      onRetry: this.retry,
    };
  }

  get saveState(): SaveState {
    if (this.saveTask.isRunning) return 'saving';
    if (this.error) return 'failed';
    return this.savedMarkTask.isRunning && !this.draft ? 'saved' : 'idle';
  }

  flush(): void {
    if (this.error && this.draft === this.lastSent) this.retry();
    else this.commit();
  }

  /** After a lost response, the server may have the value that was sent. So the old value counts as unsaved, too. */
  private get hasUnsavedDraft(): boolean {
    if (!this.draft) return false;

    return !!this.undelivered || !isSameValue(this.draft.value ?? '', this.props.value ?? '');
  }

  private get isUndelivered(): boolean {
    return !!this.error && !!this.draft && this.draft === this.undelivered;
  }

  private readonly change = (value: Value): void => {
    const { save, subject, label, typingPause } = this.props;

    // Until the draft is saved, the user has seen only the value from before they typed.
    if (!this.draft) this.endShowing = this.use(Store).showIn(this.tries);
    this.draft = { value, save, subject, label };
    if (typingPause !== undefined) this.commitAfterPauseTask.start(typingPause);
  };

  private readonly commit = (): void => {
    const { draft } = this;
    if (!draft || draft === this.lastSent) return;

    this.error = undefined;
    if (this.saveTask.isIdle && !this.hasUnsavedDraft) this.draft = undefined;
    else this.send(draft);
  };

  private readonly withdraw = (): void => {
    if (this.draft !== this.lastSent) this.draft = undefined;
  };

  private readonly retry = (): void => {
    if (this.draft) this.send(this.draft);
  };

  private retryUndelivered(): void {
    if (this.isUndelivered) this.retry();
  }

  private send(draft: Draft<Value>): void {
    this.error = undefined;
    this.lastSent = draft;
    this.saveTask.start(draft);
  }

  /**
   * If the field closes before the user leaves it, its text is saved now. After a lost connection or a colleague's change, it is
   * tried again. If it was refused for another reason, it is lost, but the user is told.
   */
  private leave(): void {
    const { draft, error, failure } = this;

    if (draft !== this.lastSent || this.isUndelivered) this.retry();
    else if (draft && error && mayYetPass(failure)) this.keepForAnotherTry(draft, failure);
    else if (draft && error) this.announceFailure(draft, error);

    this.draft = undefined;
    this.error = undefined;
  }

  private *close(): Flow {
    yield* waitUntil(() => this.saveTask.isIdle && this.use(StrandedDrafts).keepTask.isIdle);
    this.endShowing?.();
  }

  private sendOnce(draft: Draft<Value>): Run<unknown> {
    return this.tries.run(() => toTheEnd(this, () => finish(draft.save(draft.value))));
  }

  private *save(draft: Draft<Value>): Flow {
    let result: unknown;
    try {
      result = yield* this.sendOnce(draft);
    } catch (failure) {
      return this.isDestroyed || draft.subject !== this.props.subject
        ? this.failAfterClosing(draft, failure)
        : this.failAtField(draft, failure);
    }

    this.undelivered = undefined;
    if (draft === this.draft) this.draft = undefined;
    if (!this.draft) this.endShowing?.();
    if (result === false) return;

    this.use(StrandedDrafts).drop(draft);
    this.savedMarkTask.start();
  }

  private failAtField(draft: Draft<Value>, failure: unknown): void {
    if (draft !== this.lastSent) return;

    const details = errorObjectsOf(failure).map(({ detail }) => errorSentence(detail));
    this.error = details.join('; ') || 'The change was refused.';
    this.failure = failure;

    // At the second try, the user may be looking elsewhere. So a notice shows the failure too.
    if (draft === this.undelivered) this.announceFailure(draft, this.error);

    this.undelivered = isOutage(failure) ? draft : undefined;
    if (this.undelivered) this.retryOnReconnectTask.start();
  }

  private announceFailure({ label }: Draft<Value>, reason: string): void {
    this.use(FlashMessages).error(reason, { label: `Not saved: ${label}` });
  }

  /** The field no longer shows, so a notice tells the user of the failure. */
  private failAfterClosing(draft: Draft<Value>, failure: unknown): void {
    if (!mayYetPass(failure)) throw failure;

    const isReplaced = draft !== this.lastSent && draft.subject === this.lastSent?.subject;
    if (!isReplaced) this.keepForAnotherTry(draft, failure);
  }

  private keepForAnotherTry(draft: Draft<Value>, failure: unknown): void {
    this.use(StrandedDrafts).keepTask.start(draft, failure, () => this.sendOnce(draft));
  }
}

/** Binds an input whose value is saved at once. Call it in an `observer`. For the field of a record, use `useAutosaveField`. */
export function useAutosave<Value>(options: AutosaveOptions<Value>): BoundField<Value> {
  return useViewState(Autosave<Value>, { ...options, group: use(AutosaveGroupContext) }).field;
}
