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

/**
 * What the user has entered within one form or dialog. Its inputs report here by themselves, however they are bound,
 * so a value that code has filled in does not count as a change.
 */
export class Entries {
  @tracked private accessor heldTexts: readonly HeldText[] = [];

  private readonly touched = new Map<string, { before: unknown; now: unknown }>();
  private readonly inner = new Set<Entries>();
  private hasOtherRows = false;
  private isGivenUp = false;

  /** Grows with each save. */
  settledCount = 0;

  /** Outside a form a pick or a tick is mostly a filter, or takes effect at once, so only typing counts there. */
  constructor(readonly counts: 'anything' | 'typing') {}

  get hasChanges(): boolean {
    if (this.isGivenUp) return false;

    return (
      this.hasOtherRows ||
      this.heldTexts.length > 0 ||
      [...this.touched.values()].some(({ before, now }) => !isSameValue(before ?? '', now ?? '')) ||
      [...this.inner].some((entries) => entries.hasChanges)
    );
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
    this.settledCount++;
    this.touched.clear();
    this.hasOtherRows = false;
  }

  /** The user has agreed to lose all of it, also the text that cannot be read. Whatever they touch next counts again. */
  giveUp(): void {
    this.settle();
    this.isGivenUp = true;
    for (const entries of this.inner) entries.giveUp();
  }

  /** The user has added a row of fields, or taken one away. */
  noteRows(): void {
    this.isGivenUp = false;
    this.hasOtherRows = true;
  }

  /** The user is about to work a field, which now holds `value`. */
  touch(fieldId: string, value: unknown): void {
    this.isGivenUp = false;
    const before = snapshotOf(value);
    if (!this.touched.has(fieldId)) this.touched.set(fieldId, { before, now: before });
  }

  follow(fieldId: string, value: unknown): void {
    const entry = this.touched.get(fieldId);
    if (entry) entry.now = value;
  }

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
}

export const EntriesContext = createContext<Entries | null>(null);
