import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import type { BaseModel } from '@data/records/base-model';
import type { Maybe } from '@lib/values/presence';

/** Lets a drag, or a run of arrow keys, settle. */
const SAVE_PAUSE = 400;

/** The times of a record as they are being moved on the chart. The record has them only once they are saved. */
export abstract class MovedTimes<Model extends BaseModel, Key extends string> {
  @tracked accessor moved: Readonly<Partial<Record<Key, Date>>> | null = null;

  /** The task belongs to the record, so a move is saved even if the chart is closed straight after it. */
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

    yield* sleep(SAVE_PAUSE);
    try {
      yield* this.save(moved);
    } finally {
      // The user may have started to move it again.
      if (this.moved === moved) this.reset();
    }
  }
}

/** Returns a function that makes a draft for each record. For the same record it returns the same draft. */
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
