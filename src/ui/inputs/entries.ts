import { isSameValue, snapshotOf } from '@core/reactive/is-same-value';
import { tracked } from '@core/reactive/tracked';
import { without } from '@lib/lists/membership';
import { createContext } from 'react';

/** Text that an input has not handed over: it is still being typed, or it cannot be read. */
export interface HeldText {
  attribute: string;
  label: string;
  /** Why it cannot be read. */
  message?: string;
  showError: () => void;
}

/** Collects the user's entries in one dialog or editor. All inputs of the kit report to it by themselves. */
export class Entries {
  /** Outside a form a pick or a tick is mostly a filter, or takes effect at once, so only typing counts there. */
  readonly countsTyping: boolean = true;

  @tracked private accessor heldTexts: readonly HeldText[] = [];

  /** The user would rather lose it than stay for it. */
  isGivenUp = false;

  private readonly typed = new Map<string, { before: unknown; now: unknown }>();
  private readonly inner = new Set<Entries>();

  get hasChanges(): boolean {
    if (this.isGivenUp) return false;

    return (
      this.heldTexts.length > 0 || this.hasOwnChanges || [...this.inner].some((entries) => entries.hasChanges)
    );
  }

  protected get hasOwnChanges(): boolean {
    return [...this.typed.values()].some(({ before, now }) => !isSameValue(before ?? '', now ?? ''));
  }

  get unreadable(): readonly HeldText[] {
    return this.heldTexts.filter(({ message }) => message);
  }

  /** Shows the error of each text that cannot be read, also in the forms within. Returns whether all can be. */
  check(): boolean {
    for (const text of this.unreadable) text.showError();
    const verdicts = [...this.inner].map((entries) => entries.check());

    return this.unreadable.length === 0 && !verdicts.includes(false);
  }

  /** The values as they stand are no longer changes: they were saved or dropped. */
  settle(): void {
    this.typed.clear();
  }

  /** Drops all entries, also text that cannot be read, after the user has agreed. The next entry counts again. */
  giveUp(): void {
    this.settle();
    this.isGivenUp = true;
    for (const entries of this.inner) entries.giveUp();
  }

  /** The user is about to type in a field, which now holds `value`. */
  touch(fieldId: string, value: unknown): void {
    this.resume();
    const before = snapshotOf(value);
    if (!this.typed.has(fieldId)) this.typed.set(fieldId, { before, now: before });
  }

  follow(fieldId: string, value: unknown): void {
    const entry = this.typed.get(fieldId);
    if (entry) entry.now = value;
  }

  /** For a form, whose user also edits `state` apart from its model. */
  alsoEdits(_state: object): void {}

  /** Returns how to let go of it again. */
  hold(text: HeldText): () => void {
    this.heldTexts = [...this.heldTexts, text];
    return () => void (this.heldTexts = without(this.heldTexts, text));
  }

  /** The changes of a form also count for the dialog round it. Returns how to part them again. */
  include(entries: Entries): () => void {
    this.inner.add(entries);
    return () => void this.inner.delete(entries);
  }

  protected resume(): void {
    this.isGivenUp = false;
  }
}

export const EntriesContext = createContext<Entries | null>(null);

interface Kept {
  /** For each `KeepsEntries` round a piece of the page, the entries within that piece. */
  within: readonly Set<Entries>[];
  /** The piece is only there for them. */
  isLeftOut: boolean;
}

export const KeptEntries = createContext<Kept>({ within: [], isLeftOut: false });
