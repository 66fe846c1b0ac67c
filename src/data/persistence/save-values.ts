import { ServerError } from '@core/errors/server-error';
import type { WritableValues } from '@core/reactive/assign';
import { Service } from '@core/services/service';
import { NODE } from '@core/store/store-record';
import { type Flow, formBehind, type Run, unlinked } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { waitUntil } from '@core/tasks/waits';
import { validationsOf } from '@core/validation/validations';
import type { BaseModel } from '../records/base-model';
import type { Query } from '../server/query';
import { RecordSaver } from '../store/record-saver';
import { Store } from '../store/store';

export interface SaveOptions extends Query {
  /** Replaces a colleague's newer value without a warning, as after a drag. */
  overrulesOthers?: boolean;
}

/**
 * Sends exactly these values, also those that the record has already. Without `values`, it sends every edit. If the save fails,
 * the record gets its former values back, and a new record is removed. The save goes on if the caller is cancelled.
 */
export function saveValues<Model extends BaseModel>(
  record: Model,
  values?: WritableValues<NoInfer<Model>>,
  options?: SaveOptions,
): Run<Model> {
  return record.use(ValueSaver).save(record, values, options);
}

/**
 * Like `saveValues`, but first checks the record's own rules for these fields. If a rule of another field depends on these values,
 * the form must check it.
 */
export function saveValidValues<Model extends BaseModel>(
  record: Model,
  values: Partial<NoInfer<Model>>,
  options?: SaveOptions,
): Run<Model> {
  return record.use(ValueSaver).save(record, values, options, Object.keys(values));
}

class ValueSaver extends Service {
  readonly #lastSaves = new WeakMap<BaseModel, Run<unknown>>();

  save<Model extends BaseModel>(
    record: Model,
    given: object | undefined,
    { overrulesOthers, ...parameters }: SaveOptions = {},
    checked: readonly string[] = [],
  ): Run<Model> {
    const values = { ...given };
    const before = this.#lastSaves.get(record);
    const query = Object.keys(parameters).length > 0 ? parameters : undefined;

    const run = unlinked(() =>
      spawn(this, function* (): Flow<Model> {
        // If the save before this one fails, it also removes our value. So wait for its end.
        if (before?.isRunning) yield* waitUntil(() => before.isFinished);

        const end = this.use(RecordSaver).begin(record);
        const written = new Set<string>();
        try {
          write(record, values, written);
          const only = record.isNew || !given ? undefined : written;
          if (overrulesOthers) record[NODE].overruleOthers(only);
          yield* check(record, checked);
          return yield* this.use(Store).save(record, query, only);
        } catch (failure) {
          if (record.isNew) record.rollback();
          else for (const name of written) record.rollbackField(name);
          throw failure;
        } finally {
          end();
        }
      }),
    );

    this.#lastSaves.set(record, run);
    return run;
  }
}

function* check(record: BaseModel, names: readonly string[]): Flow {
  const checks = names.flatMap((name) => validationsOf(record)?.attr(name.replace(/Id$/, '')) ?? []);
  const isDecided = () => checks.every((each) => !each.isValidating);
  if (!isDecided()) yield* waitUntil(isDecided);

  const refusals = checks.flatMap(({ errors }) =>
    errors.map(({ attribute: pointer, message: detail }) => ({ status: '422', detail, source: { pointer } })),
  );
  if (refusals.length > 0) throw new ServerError(refusals);
}

/**
 * Adds the names of the fields that got a value to `written`. `customerId` sets `customer`, and a record's setter may set several.
 */
function write(record: BaseModel, values: object, written: Set<string>): void {
  for (const name in values)
    if (!(name in record)) throw new Error(`"${record.recordSchema.name}" has no field "${name}"`);

  record[NODE].given = { names: written, form: formBehind() };
  try {
    Object.assign(record, values);
  } finally {
    record[NODE].given = undefined;
  }
}
