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

/** A record, or a form's draft of one. */
export interface Candidate {
  use: Owner['use'];
  id: string;
  recordSchema: { resource: string };
}

interface Uniqueness<Other> {
  /** The filter that finds records with the same values. If one of the values is blank, the rule passes without a request. */
  filter: Record<string, unknown>;
  message: string | ((other: Other) => string);
  /** Pass this if the filter also finds records that are allowed. */
  collides?: (other: Other) => boolean;
  query?: Query;
  debounce?: number;
  isWarning?: boolean;
}

/** Returns the other records that match a filter. The record itself is never among them. */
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

/** Returns a rule that asks the server whether another record has the same values. It asks again when the filter changes. */
export function uniqueness<Model extends Candidate>(record: Model, rule: Uniqueness<Model>): AsyncRule {
  const { filter, message, collides = () => true, query, debounce, isWarning } = rule;

  // The id is needed here, because the record may be saved for the first time during the request. The response would then contain
  // it.
  const dependsOn = { ...filter, ownId: record.id };

  return validates.async({ dependsOn, debounce, isWarning }, function* (): Flow<Verdict> {
    const other = (yield* findOthers(record, filter, query)).find(collides);
    if (!other) return true;

    return typeof message === 'string' ? message : message(other);
  });
}
