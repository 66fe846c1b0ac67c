import { Service } from '@core/services/service';
import { type Flow, type Run, unlinked } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { tryDelete } from '@data/persistence/try-save';
import type { BaseModel } from '@data/records/base-model';

/** A record type may name the relationships whose records must be destroyed before it. */
export type Destroyable = BaseModel & { dependentDestroy?: readonly string[] };

/**
 * Destroys records after their dependents, one request at a time, and stops at the first refusal. It is a service
 * because the row whose button asked is usually gone before the last response.
 */
export class RecursiveDestroy extends Service {
  perform(
    records: readonly Destroyable[],
    deleteRelationships: readonly string[],
    onSuccess: () => void,
  ): Run<void> {
    return unlinked(() =>
      spawn(this, function* () {
        if (yield* this.destroyEach(records, deleteRelationships)) onSuccess();
      }),
    );
  }

  private *destroyEach(
    records: readonly Destroyable[],
    deleteRelationships: readonly string[] = [],
  ): Flow<boolean> {
    for (const record of records) {
      for (const name of [...(record.dependentDestroy ?? []), ...deleteRelationships]) {
        const related: unknown = yield* record.load(name as keyof Destroyable & string);

        if (!(yield* this.destroyEach([related ?? []].flat() as Destroyable[]))) return false;
      }

      // A second try after a refusal finds some of them gone already.
      if (record.isDestroyed) continue;

      if (!(yield* tryDelete([record]))) return false;
    }

    return true;
  }
}
