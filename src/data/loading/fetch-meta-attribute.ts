import { Service } from '@core/services/service';
import type { BaseModel } from '../records/base-model';
import { metaQuery } from '../server/meta-query';
import type { Query } from '../server/query';
import { OnDemandLoad } from './on-demand-load';

/**
 * Returns a value that the server computes for a record. Call it in the record's getter. If the value was not loaded yet,
 * this returns undefined and fetches it, and views that read the getter redraw when it arrives. `query` adds to that request, for
 * example an `include`.
 */
export function fetchMetaAttribute(record: BaseModel, key: string, query?: Query): unknown {
  if (record.isNew || record.isDeleted || record.isSaving) return undefined;
  if (key in record.meta) return record.meta[key];

  record.use(MissingMeta).notice(record, key, query);
  return undefined;
}

interface Batch {
  keys: string[];
  query: Query;
  load: OnDemandLoad;
}

class MissingMeta extends Service {
  private readonly loads = new WeakMap<BaseModel, Map<string, OnDemandLoad>>();

  /** Collects the keys that views read while they render, so that each record needs only one request. */
  private readonly openBatches = new Map<BaseModel, Batch>();

  notice(record: BaseModel, key: string, query?: Query): void {
    const loads = this.loads.get(record) ?? new Map<string, OnDemandLoad>();

    // If the record is loading already, the response may contain the value.
    if (!loads.has(key) && !record.isLoading) {
      const batch = this.openBatches.get(record) ?? this.openBatch(record);
      batch.keys.push(key);
      Object.assign(batch.query, query);
      this.loads.set(record, loads.set(key, batch.load));
    }

    loads.get(key)?.want();
  }

  private openBatch(record: BaseModel): Batch {
    const batch: Batch = {
      keys: [],
      query: {},
      load: new OnDemandLoad(this, () => {
        if (this.openBatches.get(record) === batch) this.openBatches.delete(record);

        const meta = metaQuery(record.recordSchema.resource, [...Object.keys(record.meta), ...batch.keys]);
        return record.reload({ meta, ...batch.query });
      }),
    };

    this.openBatches.set(record, batch);
    return batch;
  }
}
