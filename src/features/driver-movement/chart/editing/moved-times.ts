import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import type { BaseModel } from '@data/records/base-model';
import type { Maybe } from '@lib/values/presence';

/** Before each save, because the user may press an arrow key several times. */
const SAVE_PAUSE_MS = 400;

/** The times of a record that the user is moving on the chart. The record gets them when they are saved. */
export abstract class MovedTimes<Model extends BaseModel, Key extends string> {
  @tracked accessor moved: Readonly<Partial<Record<Key, Date>>> | null = null;

  /** Saves the moved times. The task belongs to the record, so it goes on if the user closes the chart. */
  readonly saveTask: Task;

  constructor(readonly record: Model) {
    this.saveTask = task(record, { policy: 'restartable' }, () => this.saveAfterPause());
  }

  timeOf(key: Key): Maybe<Date> {
    return this.moved?.[key] ?? this.savedTimeOf(key);
  }

  move(key: Key, at: Date): void {
    this.moved = { ...this.moved, [key]: at } as Partial<Record<Key, Date>>;
  }

  reset(): void {
    this.moved = null;
  }

  protected abstract savedTimeOf(key: Key): Maybe<Date>;

  protected abstract save(times: Partial<Record<Key, Date>>): Flow;

  private *saveAfterPause(): Flow {
    const { moved } = this;
    if (!moved) return;

    yield* sleep(SAVE_PAUSE_MS);
    try {
      yield* this.save(moved);
    } finally {
      // During the save, the user may have moved the record again. The new times must stay.
      if (this.moved === moved) this.reset();
    }
  }
}

/** Returns a function that makes a draft for a record. A second call with the same record returns the same draft. */
export function draftsBy<Model extends object, Draft>(
  make: (record: Model) => Draft,
): (record: Model) => Draft {
  const drafts = new WeakMap<Model, Draft>();

  return (record) => {
    const draft = drafts.get(record) ?? make(record);
    drafts.set(record, draft);
    return draft;
  };
}
