import type { Owner } from '@core/services/owner';
import type { RecordName } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import type { AsyncRule, Verdict } from '@core/validation/rule';
import { validates } from '@core/validation/validates';
import type { BaseModel } from '@data/records/base-model';
import type { Query } from '@data/server/query';
import { Store } from '@data/store/store';
import { isBlank } from '@lib/values/presence';

export const TYPING_PAUSE = 500;

/** A record, or what a form's draft of one says of itself. */
export interface Candidate {
  use: Owner['use'];
  id: string;
  recordSchema: { resource: string };
}

interface Uniqueness<Other> {
  /** The filter that finds records with the same values. If one of the values is blank, the rule passes without a request. */
  filter: Record<string, unknown>;
  message: string | ((other: Other) => string);
  /** For where the server matches more loosely than the rule. */
  collides?: (other: Other) => boolean;
  query?: Query;
  debounce?: number;
  isWarning?: boolean;
}

/** The other records of the same resource that the server finds. A saved record never meets itself. */
export function* findOthers<Model extends Candidate>(
  record: Model,
  filter: Record<string, unknown>,
  query: Query = {},
): Flow<readonly Model[]> {
  if (Object.values(filter).some(isBlank)) return [];

  const type = record.recordSchema.resource as RecordName;
  const others: readonly BaseModel[] = yield* record.use(Store).query(type, {
    filter: { ...filter, 'not-id': record.id || undefined },
    page: { limit: 1 },
    ...query,
  });

  return others as readonly Candidate[] as readonly Model[];
}

/** A rule that asks the server whether a value is taken, and asks again whenever its filter changes. */
export function uniqueness<Model extends Candidate>(record: Model, rule: Uniqueness<Model>): AsyncRule {
  const { filter, message, collides = () => true, query, debounce, isWarning } = rule;

  // Depends on the id, too. The record may be saved for the first time while the request is running, and the response then has the
  // record itself.
  const dependsOn = { ...filter, ownId: record.id };

  return validates.async({ dependsOn, debounce, isWarning }, function* (): Flow<Verdict> {
    const other = (yield* findOthers(record, filter, query)).find(collides);
    if (!other) return true;

    return typeof message === 'string' ? message : message(other);
  });
}
