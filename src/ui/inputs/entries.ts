import { isSameValue, snapshotOf } from '@core/reactive/is-same-value';
import { tracked } from '@core/reactive/tracked';
import { without } from '@lib/lists/membership';
import { createContext } from 'react';

/** Text that an input has not reported, because the user is still typing, or because it cannot be read. */
export interface HeldText {
  attribute: string;
  label: string;
  /** Why it cannot be read. */
  message?: string;
  showError: () => void;
}

/** Collects the user's entries in one dialog or editor. All inputs from `src/ui` report to it by themselves. */
export class Entries {
  /**
   * Whether typing counts as an entry. Outside a form, only typing does, because a choice or a tick is mostly a filter, or is
   * saved at once. A form compares its values instead.
   */
  readonly countsTyping: boolean = true;

  @tracked private accessor heldTexts: readonly HeldText[] = [];

  /** The user has agreed to lose the entries. */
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

  /** Whether the user has typed a text that can be read, such as a time, but has not left its field yet. */
  get isAwaitingText(): boolean {
    return this.heldTexts.some(({ message }) => !message);
  }

  /** Shows an error for each text that cannot be read, including those in inner forms. Returns whether there are none. */
  check(): boolean {
    for (const text of this.unreadable) text.showError();
    const verdicts = [...this.inner].map((entries) => entries.check());

    return this.unreadable.length === 0 && !verdicts.includes(false);
  }

  /** Call this when the present values were saved or dropped. They then count as unchanged. */
  settle(): void {
    this.typed.clear();
  }

  /** Drops all entries because the user has agreed, including texts that cannot be read. A later entry counts again. */
  giveUp(): void {
    this.settle();
    this.isGivenUp = true;
    for (const entries of this.inner) entries.giveUp();
  }

  /** Call this when the user begins to type in a field. `value` is its present value. */
  touch(fieldId: string, value: unknown): void {
    this.resume();
    const before = snapshotOf(value);
    if (!this.typed.has(fieldId)) this.typed.set(fieldId, { before, now: before });
  }

  follow(fieldId: string, value: unknown): void {
    const entry = this.typed.get(fieldId);
    if (entry) entry.now = value;
  }

  /** Overridden by forms: the user also edits `state`, which is no part of the form's model. */
  alsoEdits(_state: object): void {}

  /** Returns a function that drops the text. */
  hold(text: HeldText): () => void {
    this.heldTexts = [...this.heldTexts, text];
    return () => void (this.heldTexts = without(this.heldTexts, text));
  }

  /** Makes the entries of an inner form count for the dialog around it. Returns a function that undoes this. */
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
  /** The entries within each enclosing `KeepsEntries`. */
  within: readonly Set<Entries>[];
  /** The items are hidden, and only kept because of their unsaved entries. */
  isLeftOut: boolean;
}

export const KeptEntries = createContext<Kept>({ within: [], isLeftOut: false });
