import { lazy } from '@core/reactive/lazy';
import { Service } from '@core/services/service';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Run } from '@core/tasks/run';
import { RecordList } from '../loading/record-list';
import type { Query } from '../server/query';

/** A service with the list of all records of one type. Views show `all`, and tasks wait for `getAll`. */
export abstract class ModelLoader<Name extends RecordName> extends Service {
  abstract readonly modelName: Name;

  protected query: Query = {};

  @lazy get all(): RecordList<Name> {
    return new RecordList(this, this.modelName, { query: this.query, holds: () => true });
  }

  /** Only the first reader of the list can choose its `query`, such as an `include`. */
  getAll(query = this.query): Run<readonly RecordOf<Name>[]> {
    this.query = query;
    return this.all.load();
  }
}
