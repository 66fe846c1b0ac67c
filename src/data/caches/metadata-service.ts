import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import type { RecordName } from '@core/store/record-types';
import type { Meta } from '@core/store/resource-data';
import type { Flow, Run } from '@core/tasks/run';
import { LoadedOnce } from '../loading/loaded-once';
import type { Query } from '../server/query';
import { Store } from '../store/store';

/** Matches no record; the empty response still carries the type's option lists. */
const NO_ID = '-1';

/** The option lists that the server keeps for a record type. A subclass names the type and gives each list a getter. */
export abstract class MetadataService extends Service {
  abstract readonly modelName: RecordName;
  /** Any response about the type carries them. */
  protected readonly query: Query = { filter: { id: NO_ID } };

  readonly metadata = new LoadedOnce(this, () => this.fetch());

  constructor(app: App) {
    super(app);

    // By then the subclass has named its type, and the render that first used it is over.
    queueMicrotask(this.metadata.retry);
  }

  get isLoading(): boolean {
    return this.metadata.isLoading;
  }

  load(): Run<Meta> {
    return this.metadata.load();
  }

  /** Empty until it has come. */
  protected get meta(): Meta {
    return this.metadata.value ?? {};
  }

  protected textsOf(key: string): string[] {
    const list = this.meta[key];

    return Array.isArray(list) ? list.filter((item) => typeof item === 'string') : [];
  }

  private *fetch(): Flow<Meta> {
    return (yield* this.use(Store).query(this.modelName, this.query)).meta;
  }
}
