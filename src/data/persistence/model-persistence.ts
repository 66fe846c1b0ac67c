import { type ErrorObject, ServerError, errorObjectsOf } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import { type Flow, type Outcome, type Run, unlinked } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { allSettled, settled } from '@core/tasks/waits';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { BaseModel } from '../records/base-model';
import type { Query } from '../server/query';

export interface SaveResult {
  /** Every record was saved, or deleted. */
  isSuccessful: boolean;
  errors: readonly ErrorObject[];
  /** The failures themselves, to throw inside a task with `captureErrors`. */
  errorObjects: readonly unknown[];
}

interface Change {
  models: BaseModel | readonly BaseModel[];
  successMessage?: string;
  /** False when the caller shows them. They are flashed all the same if it has gone by then. */
  shouldShowErrors?: boolean;
}

export interface SaveOptions extends Change {
  /** Goes with each save: `include`, `meta` or `fields` for its answer. */
  query?: Query;
  afterSave?: () => void;
}

export interface DestroyOptions extends Change {
  onSuccess?: () => void;
}

/**
 * Saves and deletes records and tells the user how it went. A refusal is an answer, not a failure:
 * look at `isSuccessful`. The work, its messages and its callback go on when the caller is cancelled.
 */
export class ModelPersistence extends Service {
  save({ query, afterSave, ...change }: SaveOptions): Run<SaveResult> {
    return this.carryOut(change, afterSave, function* (records) {
      const created = records.filter((record) => record.isNew);
      const updated = records.filter((record) => !record.isNew);
      const outcomes: Outcome<unknown>[] = [];

      // New records go first and in order, since a later one may point at an earlier one.
      for (const record of created) outcomes.push(yield* settled(record.save(query)));

      return [...outcomes, ...(yield* allSettled(updated.map((record) => record.save(query))))];
    });
  }

  /** A record whose delete is refused comes back as it was. */
  destroyRecords(options: DestroyOptions): Run<SaveResult> {
    return this.carryOut(options, options.onSuccess, function* (records) {
      const outcomes = yield* allSettled(records.map((record) => record.destroyRecord()));

      for (const record of records) if (!record.isDestroyed) record.undelete();

      return outcomes;
    });
  }

  private carryOut(
    { models, successMessage, shouldShowErrors = true }: Change,
    onSuccess: (() => void) | undefined,
    write: (records: BaseModel[]) => Flow<Outcome<unknown>[]>,
  ): Run<SaveResult> {
    let isCallerWaiting = true;

    const work = unlinked(() =>
      spawn(this, function* () {
        const result = this.resultOf(yield* write([models].flat()));

        if (result.isSuccessful) {
          if (successMessage) this.use(FlashMessages).success(successMessage);
          onSuccess?.();
        } else if (shouldShowErrors || !isCallerWaiting) {
          this.flash(result.errors);
        }

        return result;
      }),
    );

    return spawn(this, function* () {
      try {
        return yield* work;
      } finally {
        isCallerWaiting = false;
      }
    });
  }

  private resultOf(outcomes: readonly Outcome<unknown>[]): SaveResult {
    const errorObjects = outcomes.flatMap((outcome) => (outcome.state === 'failed' ? [outcome.error] : []));

    for (const failure of errorObjects) {
      if (!(failure instanceof ServerError)) this.use(ErrorReports).error('Error saving a record', failure);
    }

    return {
      isSuccessful: outcomes.every(({ state }) => state === 'succeeded'),
      errors: errorObjectsOf(errorObjects),
      errorObjects,
    };
  }

  /** Twenty records refused for one reason are one message. */
  private flash(errors: readonly ErrorObject[]): void {
    for (const detail of new Set(errors.map((error) => error.detail))) this.use(FlashMessages).error(detail);
  }
}
