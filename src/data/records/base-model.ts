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
  /** Creates it, sends its changes or (after `deleteRecord`) deletes it. Goes on even if the caller is cancelled. */
  save<Self extends BaseModel>(this: Self, query?: Query): Run<Self> {
    return this.use(Store).save(this, query);
  }

  reload<Self extends BaseModel>(this: Self, query?: Query): Run<Self> {
    return this.use(Store).reload(this, query);
  }

  /** Deletes it on the server. When that is refused it comes back, with its edits. */
  destroyRecord<Self extends BaseModel>(this: Self): Run<Self> {
    this.deleteRecord();
    return this.save();
  }

  /** Returns a relationship, and first fetches the records that are missing. */
  load<Self extends BaseModel, Fields, Name extends keyof Self & RelationshipName<Fields>>(
    this: Self & WithFields<Fields>,
    name: Name,
    query?: Query,
  ): Run<Self[Name]> {
    return this.use(RelationshipLoader).load(this, name, query) as Run<Self[Name]>;
  }

  /** Asks the server for a relationship again. With `page` or `filter`, the response adds to what it holds. */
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

  /** Returns what was loaded of a relationship, for a task that does not need all of it. */
  peek<Self extends BaseModel, Fields, Name extends keyof Self & RelationshipName<Fields>>(
    this: Self & WithFields<Fields>,
    name: Name,
  ): Self[Name] {
    return peekRelated(this[NODE], this.recordSchema.relationship(name)) as Self[Name];
  }

  /** The ids in a relationship, loaded or not. */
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

  /** Points a to-one at the resource behind any record, be it a light copy of another folder. */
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

  /** Reads a dotted path from what is loaded, and never fetches. */
  getValue(path: string): unknown {
    return valueAtPath(this, path.split('.'));
  }

  get hasDirtyAttributesOrRelationships(): boolean {
    return this.hasDirtyAttributes || this.changedRelationships().length > 0;
  }

  /** A type's last word on what a save sends. */
  beforeSave?(resource: OutgoingResource): void;
}
