import { type ErrorObject, ServerError, errorObjectsOf } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import { type Flow, type Outcome, type Run, unlinked } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { allSettled, settled } from '@core/tasks/waits';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { BaseModel } from '../records/base-model';
import type { Query } from '../server/query';
import { saveValues } from './save-values';

export interface SaveResult {
  /** Every record was saved, or deleted. */
  isSuccessful: boolean;
  errors: readonly ErrorObject[];
  /** The failures themselves, to throw inside a task with `captureErrors`. */
  errorObjects: readonly unknown[];
}

interface Change<Model extends BaseModel = BaseModel> {
  models: Model | readonly Model[];
  successMessage?: string;
  /** False when the caller shows them. They are flashed all the same if it has gone by then. */
  shouldShowErrors?: boolean;
}

export interface SaveOptions<Model extends BaseModel = BaseModel> extends Change<Model> {
  /** Goes with each save: `include`, `meta` or `fields` for its answer. */
  query?: Query;
  afterSave?: () => void;
}

export interface SaveValuesOptions<Model extends BaseModel> extends SaveOptions<Model> {
  /** The same for every record, or each one's own. New records that hold theirs already need none. */
  values?: Partial<NoInfer<Model>> | ((record: NoInfer<Model>) => Partial<NoInfer<Model>>);
}

export interface DestroyOptions extends Change {
  onSuccess?: () => void;
}

/**
 * Saves and deletes records and tells the user how it went. A refusal is an answer, not a failure:
 * look at `isSuccessful`. The work, its messages and its callback go on when the caller is cancelled.
 */
export class ModelPersistence extends Service {
  /** Saves records as they stand. What is refused stays edited, so this is for records that the user is editing. */
  save({ query, afterSave, ...change }: SaveOptions): Run<SaveResult> {
    return this.carryOut(change, afterSave, (records) => saveEach(records, (record) => record.save(query)));
  }

  /** `saveValues` for each record: a refusal takes the values off again, and drops a new record. */
  saveValues<Model extends BaseModel>(options: SaveValuesOptions<Model>): Run<SaveResult> {
    const { values, query, afterSave } = options;
    const saveOne = (record: Model) =>
      saveValues(record, typeof values === 'function' ? values(record) : values, query);

    return this.carryOut(options, afterSave, (records) => saveEach(records, saveOne));
  }

  /** A record whose delete is refused comes back as it was. */
  destroyRecords(options: DestroyOptions): Run<SaveResult> {
    return this.carryOut(options, options.onSuccess, function* (records) {
      return yield* allSettled(records.map((record) => record.destroyRecord()));
    });
  }

  private carryOut<Model extends BaseModel>(
    { models, successMessage, shouldShowErrors = true }: Change<Model>,
    onSuccess: (() => void) | undefined,
    write: (records: readonly Model[]) => Flow<Outcome<unknown>[]>,
  ): Run<SaveResult> {
    const records = Array<Model>().concat(models);
    let isCallerWaiting = true;

    const work = unlinked(() =>
      spawn(this, function* () {
        const result = this.resultOf(yield* write(records));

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

function* saveEach<Model extends BaseModel>(
  records: readonly Model[],
  save: (record: Model) => Run<unknown>,
): Flow<Outcome<unknown>[]> {
  const created = records.filter((record) => record.isNew);
  const updated = records.filter((record) => !record.isNew);
  const outcomes: Outcome<unknown>[] = [];

  // New records go first and in order, since a later one may point at an earlier one.
  for (const record of created) outcomes.push(yield* settled(save(record)));

  return [...outcomes, ...(yield* allSettled(updated.map(save)))];
}
