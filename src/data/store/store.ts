import { isGone, ServerError } from '@core/errors/server-error';
import type { WritableValues } from '@core/reactive/assign';
import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import type { RecordCatalog } from '@core/store/record-catalog';
import type { RecordName, RecordOf } from '@core/store/record-types';
import { NODE } from '@core/store/store-record';
import { FailureReporter } from '@core/tasks/failure-reporter';
import { type Run, unlinked } from '@core/tasks/run';
import { fromPromise, resolved } from '@core/tasks/waits';
import { runInAction } from 'mobx';
import { destinationOf, fullTypes } from '../codec/destinations';
import { Departures } from '../loading/departures';
import type { BaseModel } from '../records/base-model';
import type { WireDocument } from '../server/document';
import type { Query } from '../server/query';
import { resourcePath } from '../server/server';
import { Holdings, type QueryResult } from './holdings';
import { OnDemandLoader } from './on-demand-loader';
import { RecordSaver } from './record-saver';

export interface FindQuery extends Query {
  /** Waits for the server's response, also if the record is already loaded. */
  reload?: boolean;
}

export class Store extends Service {
  readonly #holdings = this.use(Holdings);

  constructor(app: App) {
    super(app);
    this.#holdings.onDemand = (node, field) => this.use(OnDemandLoader).notice(node, field);
    this.#holdings.cache.onDepartures = (departures) => this.use(Departures).notice(departures);
  }

  get catalog(): RecordCatalog {
    return this.#holdings.catalog;
  }

  peek<Name extends RecordName>(type: Name, id: string | null | undefined): RecordOf<Name> | undefined {
    return id ? (this.#holdings.cache.peek(type, id) as RecordOf<Name> | undefined) : undefined;
  }

  /** Returns all loaded and new records of a type and its subtypes. Views redraw when a record is added or removed. */
  peekAll<Name extends RecordName>(type: Name): readonly RecordOf<Name>[] {
    return this.#holdings.cache.peekAll(type) as readonly RecordOf<Name>[];
  }

  /** Returns the new records of a type, also in other copies of it, that are being saved. */
  beingCreated(type: string): BaseModel[] {
    const { catalog, cache } = this.#holdings;
    const schema = catalog.schemaOrStandIn(type);
    const records = [schema, ...catalog.twinsOf(schema)].flatMap(({ name }) => cache.peekAll(name));

    return (records as BaseModel[]).filter(({ isNew, isSaving }) => isNew && isSaving);
  }

  get unsaved(): BaseModel[] {
    const records = new Set(this.#holdings.cache.records as BaseModel[]);
    return [...records].filter((record) => record.hasDirtyAttributesOrRelationships);
  }

  /**
   * Returns a record. If it is already loaded, returns it at once and reloads it in the background.
   * `reload` waits for the new values.
   */
  find<Name extends RecordName>(type: Name, id: string, options: FindQuery = {}): Run<RecordOf<Name>> {
    const { reload, ...parameters } = options;
    const query = Object.keys(parameters).length > 0 ? parameters : undefined;

    const held = this.peek(type, id);
    if (!held || reload)
      return fromPromise((signal) => this.#fetchOne(type, id, query, signal), this) as Run<RecordOf<Name>>;

    this.#fetchOne(type, id, query).catch((failure: unknown) => {
      // The caller already has the record. If this reload fails, the record keeps its old values.
      if (!(failure instanceof ServerError)) this.use(FailureReporter).report(failure);
    });
    return resolved(held);
  }

  query<Name extends RecordName>(type: Name, query: Query = {}): Run<QueryResult<RecordOf<Name>>> {
    return fromPromise(async (signal) => {
      const schema = await this.#holdings.schema(type);
      const noteArrival = this.use(Departures).expect(type, query);
      const path = resourcePath(schema.wireType);
      const records = await this.#holdings.read({ schema, path, query, signal, expects: 'many' });

      noteArrival(records);
      return records;
    }, this) as Run<QueryResult<RecordOf<Name>>>;
  }

  /** Creates a record. It is in `peekAll` at once, even if it is never saved. */
  create<Name extends RecordName>(type: Name, values: WritableValues<RecordOf<Name>> = {}): RecordOf<Name> {
    return runInAction(() => {
      const record = this.#holdings.cache.create(this.catalog.schema(type));
      const given = Object.entries(values).filter(([, value]) => value !== undefined);
      return Object.assign(record, Object.fromEntries(given)) as RecordOf<Name>;
    });
  }

  /** Stores a document like the response to a query for `type`. Returns its main records, without the included ones. */
  push<Name extends RecordName>(document: WireDocument, type: Name): RecordOf<Name>[];
  push(document: WireDocument): BaseModel[];
  push(document: WireDocument, type?: string): unknown[] {
    const { catalog } = this;
    const destination = type ? destinationOf(catalog.schema(type), catalog) : fullTypes(catalog);
    return this.#holdings.store(this.#holdings.convert(document, destination));
  }

  /** Saves every edit, or only the edits of the fields in `only`. */
  save<Item extends BaseModel>(record: Item, query?: Query, only?: ReadonlySet<string>): Run<Item> {
    const save = async () => {
      try {
        await this.use(RecordSaver).save(record, query, only);
      } catch (failure) {
        throw await this.#inWords(failure, record);
      }
      this.use(Departures).noteFound(record);
      return record;
    };
    return unlinked(() => fromPromise(save, this));
  }

  /** Notes that `form` shows the present values: see `ShownValues`. Call the returned function when the form closes. */
  showIn(form: object): () => void {
    return this.#holdings.cache.shown.begin(form);
  }

  reload<Item extends BaseModel>(record: Item, query?: Query): Run<Item> {
    const node = record[NODE];
    const countLoad = (change: number) => {
      node.loadsUnderWay += change;
      node.notify('#status');
    };

    return fromPromise(async (signal) => {
      countLoad(1);
      try {
        await this.#fetchOne(record.modelName, record.id, query, signal);
        return record;
      } catch (failure) {
        throw await this.#inWords(failure, record);
      } finally {
        countLoad(-1);
      }
    }, this);
  }

  /** If a colleague has deleted the record, returns an error that says so. The server's own message contains only an id. */
  async #inWords(failure: unknown, record: BaseModel): Promise<unknown> {
    const { id, modelName } = record;
    // The error may be about a linked record. So ask the server whether this one was deleted.
    if (!id || !isGone(failure) || !(await this.use(Departures).isMissing(record))) return failure;

    this.use(Departures).noteMissing(modelName, id);
    return new ServerError([{ status: '410', detail: 'Somebody else has deleted this meanwhile.' }]);
  }

  async #fetchOne(type: string, id: string, query?: Query, signal?: AbortSignal): Promise<BaseModel> {
    const schema = await this.#holdings.schema(type);
    const path = resourcePath(schema.wireType, id);

    try {
      const [record] = await this.#holdings.read({ schema, path, query, signal, expects: 'one' });
      if (!record) throw new ServerError([{ status: '404', detail: 'The record could not be found.' }]);

      this.use(Departures).noteFound(record);
      return record;
    } catch (failure) {
      if (isGone(failure)) this.use(Departures).noteMissing(type, id);
      throw failure;
    }
  }
}
