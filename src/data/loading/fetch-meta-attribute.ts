import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { settled, sleep } from '@core/tasks/waits';
import type { BaseModel } from '../records/base-model';
import { metaQuery } from '../server/meta-query';
import type { Query } from '../server/query';

/** A failed request redraws its readers, who must not ask again at once. */
const PAUSE_AFTER_FAILURE_MS = 60_000;

/** A server-computed value of a record, for a getter. One that is missing is fetched after the read, and shows on arrival. */
export function fetchMetaAttribute(record: BaseModel, key: string, query?: Query): unknown {
  if (record.isNew || record.isDeleted || record.isSaving) return undefined;
  if (key in record.meta) return record.meta[key];

  if (!record.isLoading) record.use(MissingMeta).ask(record, key, query);
  return undefined;
}

class MissingMeta extends Service {
  private readonly asked = new WeakMap<BaseModel, Set<string>>();

  /** What has been read in this turn, and goes out as one request for each record. */
  private readonly pending = new Map<BaseModel, { keys: string[]; query: Query }>();

  private readonly fetchTask = task(this, function* (record: BaseModel, keys: string[], query: Query): Flow {
    const meta = metaQuery(record.recordSchema.resource, [...Object.keys(record.meta), ...keys]);
    const { state } = yield* settled(record.reload({ meta, ...query }));
    if (state === 'succeeded') return;

    yield* sleep(PAUSE_AFTER_FAILURE_MS);
    for (const key of keys) this.asked.get(record)?.delete(key);
  });

  ask(record: BaseModel, key: string, query: Query = {}): void {
    const asked = this.asked.get(record) ?? new Set();
    if (asked.has(key)) return;
    this.asked.set(record, asked.add(key));

    if (this.pending.size === 0) queueMicrotask(() => this.fetchPending());

    const earlier = this.pending.get(record);
    this.pending.set(record, {
      keys: [...(earlier?.keys ?? []), key],
      query: { ...earlier?.query, ...query },
    });
  }

  private fetchPending(): void {
    const pending = [...this.pending];
    this.pending.clear();

    for (const [record, { keys, query }] of pending) this.fetchTask.start(record, keys, query);
  }
}
