import { errorObjectsOf, ServerError } from '@core/errors/server-error';
import type { WritableValues } from '@core/reactive/assign';
import { Service } from '@core/services/service';
import { type Flow, type Run, unlinked } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { failuresOf, resolved } from '@core/tasks/waits';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { BaseModel } from '../records/base-model';
import { saveErrorText } from './perhaps-saved';
import { type SaveOptions, saveValues } from './save-values';

/** What to do after the save. This also happens if the user has left the page. */
export interface AfterSave {
  successMessage?: string;
  onSuccess?: () => void;
  failureMessage?: string;
  failureType?: 'error' | 'warning';
}

/**
 * Saves one record or many, and flashes the errors instead of throwing them. Returns whether all were saved. Give the same values
 * for all records, or a function that returns each one's.
 */
export function trySave<Model extends BaseModel>(
  records: Model | readonly Model[],
  values?: WritableValues<NoInfer<Model>> | ((record: NoInfer<Model>) => WritableValues<NoInfer<Model>>),
  options: SaveOptions & AfterSave = {},
): Run<boolean> {
  const { successMessage, onSuccess, failureMessage, failureType, ...saveOptions } = options;
  const save = (record: Model) =>
    saveValues(record, typeof values === 'function' ? values(record) : values, saveOptions);

  return attempt(records, { successMessage, onSuccess, failureMessage, failureType }, function* (list) {
    const created = list.filter((record) => record.isNew);
    const updated = list.filter((record) => !record.isNew);
    const failures: unknown[] = [];

    // Create new records first, one after another. A later one may point at an earlier one.
    for (const record of created) failures.push(...(yield* failuresOf([save(record)])));

    return [...failures, ...(yield* failuresOf(updated.map(save)))];
  });
}

/** Deletes one record or many, and flashes the errors instead of throwing them. Returns whether all were deleted. */
export function tryDelete(records: BaseModel | readonly BaseModel[], report: AfterSave = {}): Run<boolean> {
  return attempt(records, report, (list) => failuresOf(list.map((record) => record.destroyRecord())));
}

function attempt<Model extends BaseModel>(
  records: Model | readonly Model[],
  report: AfterSave,
  write: (records: readonly Model[]) => Flow<unknown[]>,
): Run<boolean> {
  const list = Array<Model>().concat(records);
  if (list[0]) return list[0].use(WriteReporter).follow(write(list), report);

  report.onSuccess?.();
  return resolved(true);
}

class WriteReporter extends Service {
  follow(writes: Flow<unknown[]>, report: AfterSave): Run<boolean> {
    return unlinked(() =>
      spawn(this, function* () {
        const failures = yield* writes;

        if (failures.length === 0) this.#reportSuccess(report);
        else this.#reportFailures(failures, report);

        return failures.length === 0;
      }),
    );
  }

  #reportSuccess({ successMessage, onSuccess }: AfterSave): void {
    if (successMessage) this.use(FlashMessages).success(successMessage);
    onSuccess?.();
  }

  #reportFailures(failures: unknown[], { failureMessage, failureType = 'error' }: AfterSave): void {
    for (const failure of failures) {
      if (!(failure instanceof ServerError)) this.use(ErrorReports).error('Error saving a record', failure);
    }

    // If twenty records are refused for the same reason, show it once.
    const messages = new Set(errorObjectsOf(failures).map((error) => saveErrorText(error, failureMessage)));
    for (const message of messages) this.use(FlashMessages)[failureType](message);
  }
}
