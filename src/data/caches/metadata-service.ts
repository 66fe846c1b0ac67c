import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import type { RecordName } from '@core/store/record-types';
import type { Meta } from '@core/store/resource-data';
import type { Flow, Run } from '@core/tasks/run';
import { LoadedOnce } from '../loading/loaded-once';
import type { Query } from '../server/query';
import { Store } from '../store/store';

/** No record has this id. The response is empty, but it contains the type's option lists. */
const NO_ID = '-1';

/** The option lists that the server keeps for a record type. A subclass names the type and gives each list a getter. */
export abstract class MetadataService extends Service {
  abstract readonly modelName: RecordName;
  /** Every response for this type contains the lists, so this asks for no records. */
  protected readonly query: Query = { filter: { id: NO_ID } };

  readonly metadata = new LoadedOnce(this, () => this.fetch());

  constructor(app: App) {
    super(app);

    // This waits until the subclass has set its type, and the render that first used the service is over.
    queueMicrotask(this.metadata.retry);
  }

  get isLoading(): boolean {
    return this.metadata.isLoading;
  }

  load(): Run<Meta> {
    return this.metadata.load();
  }

  /** Empty until the lists have loaded. */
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
