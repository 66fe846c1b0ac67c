import type { ErrorObject } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow, Run } from '@core/tasks/run';
import { LoadedOnce } from '../loading/option-list';
import { QueryAll } from '../loading/query-all';
import type { Query } from '../server/query';
import { Store } from '../store/store';

/** Loads every record of one type once: when a task waits for `getAll`, or a view shows `value` or `isLoading`. */
export abstract class ModelLoader<Name extends RecordName>
  extends Service
  implements Loadable<readonly RecordOf<Name>[]>
{
  abstract readonly modelName: Name;

  protected query: Query = {};

  private readonly records = new LoadedOnce(this, () => this.fetch());

  /** What the store holds, loaded or not. */
  get all(): readonly RecordOf<Name>[] {
    return this.use(Store).peekAll(this.modelName);
  }

  get value(): readonly RecordOf<Name>[] | undefined {
    return this.isLoaded ? this.all : undefined;
  }

  get isLoaded(): boolean {
    return this.records.isLoaded;
  }

  get isLoading(): boolean {
    return this.records.isLoading;
  }

  get errors(): readonly ErrorObject[] {
    return this.records.errors;
  }

  readonly retry = this.records.retry;

  getAll(query = this.query): Run<void> {
    this.query = query;
    return this.records.load();
  }

  private *fetch(): Flow {
    yield* this.use(QueryAll).perform(this.modelName, this.query);
  }
}
