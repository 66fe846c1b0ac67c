import { lazy } from '@core/reactive/lazy';
import type { RelationshipName, ToManyName, ToOneName, WithFields } from '@core/store/field-names';
import {
  expectLoaded,
  peekRelated,
  relatedNodes,
  setRelated,
  setRelatedId,
  setRelatedIds,
  setRelatedModelName,
} from '@core/store/related';
import { NODE, StoreRecord } from '@core/store/store-record';
import type { Flow, Run } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { runInAction } from 'mobx';
import type { OutgoingResource } from '../server/document';
import type { Query } from '../server/query';
import { RelationshipLoader } from '../store/relationship-loader';
import { Store } from '../store/store';
import { valueAtPath } from './value-at-path';

const HAS_MANY_PAGE_LIMIT = 10;

/** The base of all records. Declare a type with `record` or `lightCopy`. */
export class BaseModel extends StoreRecord {
  /**
   * Sends the record's changes. A new record is created, and one marked with `deleteRecord` is deleted. The save goes
   * on if the caller is cancelled.
   */
  save<Self extends BaseModel>(this: Self, query?: Query): Run<Self> {
    return this.use(Store).save(this, query);
  }

  reload<Self extends BaseModel>(this: Self, query?: Query): Run<Self> {
    return this.use(Store).reload(this, query);
  }

  /** Deletes the record on the server. If the server refuses, the record returns with its edits. */
  destroyRecord<Self extends BaseModel>(this: Self): Run<Self> {
    this.deleteRecord();
    return this.save();
  }

  /** Returns a relationship. Fetches missing records first. */
  load<Self extends BaseModel, Fields, Name extends keyof Self & RelationshipName<Fields>>(
    this: Self & WithFields<Fields>,
    name: Name,
    query?: Query,
  ): Run<Self[Name]> {
    return this.use(RelationshipLoader).load(this, name, query) as Run<Self[Name]>;
  }

  /**
   * Loads a list again before the user chooses from it, because a colleague may have added to it since another page loaded it. If
   * that fails, returns what was loaded earlier.
   */
  loadLatest<Self extends BaseModel, Fields, Name extends keyof Self & ToManyName<Fields>>(
    this: Self & WithFields<Fields>,
    name: Name,
  ): Run<Self[Name]> {
    return this.use(RelationshipLoader).loadLatest(this, name) as Run<Self[Name]>;
  }

  /** Loads a relationship again. With `page` or `filter`, the response is added to the members that are already loaded. */
  reloadRelationship<Self extends BaseModel, Fields, Name extends keyof Self & RelationshipName<Fields>>(
    this: Self & WithFields<Fields>,
    name: Name,
    query?: Query,
  ): Run<Self[Name]> {
    return this.use(RelationshipLoader).reload(this, name, query) as Run<Self[Name]>;
  }

  /** Reloads a to-many page by page, and returns all of its records. */
  @lazy get reloadHasManyTask(): Task<
    BaseModel[],
    [name: string, includes?: readonly string[], query?: Query]
  > {
    const loader = this.use(RelationshipLoader);

    return task(
      this as BaseModel,
      { policy: 'restartable' },
      function* (name: string, include: readonly string[] = [], query: Query = {}): Flow<BaseModel[]> {
        const limit = query.page?.limit ?? HAS_MANY_PAGE_LIMIT;
        return yield* loader.reloadInPages(this, name, { include, ...query }, limit);
      },
    );
  }

  /** Returns the loaded part of a relationship. Use it in a task that does not need the rest. */
  peek<Self extends BaseModel, Fields, Name extends keyof Self & RelationshipName<Fields>>(
    this: Self & WithFields<Fields>,
    name: Name,
  ): Self[Name] {
    return peekRelated(this[NODE], this.recordSchema.relationship(name)) as Self[Name];
  }

  /** The ids of the related records, loaded or not. */
  idsOf<Fields>(this: BaseModel & WithFields<Fields>, name: RelationshipName<Fields>): string[] {
    const field = this.recordSchema.relationship(name);
    expectLoaded(this[NODE], field);

    return relatedNodes(this[NODE], field).flatMap(({ id }) => id || []);
  }

  setIdsOf<Fields>(
    this: BaseModel & WithFields<Fields>,
    name: ToManyName<Fields>,
    ids: readonly string[],
  ): void {
    setRelatedIds(this[NODE], this.recordSchema.relationship(name), ids);
  }

  /** Links a to-one to the resource of any record, also to that of another folder's light copy. */
  pointAt<Fields>(
    this: BaseModel & WithFields<Fields>,
    name: ToOneName<Fields>,
    other: BaseModel | null | undefined,
  ): void {
    const field = this.recordSchema.relationship(name);
    if (!other?.id) return setRelated(this[NODE], field, other);

    runInAction(() => {
      setRelatedId(this[NODE], field, null);
      setRelatedModelName(this[NODE], field, other.recordSchema.resource);
      setRelatedId(this[NODE], field, other.id);
    });
  }

  /** Reads a dotted path, such as "customer.name", from loaded records. It never fetches. */
  getValue(path: string): unknown {
    return valueAtPath(this, path.split('.'));
  }

  get hasDirtyAttributesOrRelationships(): boolean {
    return this.hasDirtyAttributes || this.changedRelationships().length > 0;
  }

  /** Changes the resource that a save is about to send. */
  beforeSave?(resource: OutgoingResource): void;
}
