import { lazy } from '@core/reactive/lazy';
import { belongsTo, dateTime } from '@core/store/fields';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { trySave } from '@data/persistence/try-save';
import type { BaseModel } from '@data/records/base-model';
import { record } from '@data/records/record';

/** Links a vehicle or person of a telematics provider to one of ours. The server sets the fields that end in "SetAt". */
export class TelematicsMapping extends record('telematics-mapping', {}, { abstract: true }) {
  /** The relationships that can hold the vehicle or person on our side. */
  protected get matches(): readonly string[] {
    return ['trailer', 'tractor'];
  }

  get isMatched(): boolean {
    // The base type does not declare these relationships, but its subtypes do.
    return this.matches.some((name) => (this as BaseModel).idsOf(name).length > 0);
  }

  /** Saves a match, such as `{ trailerId: '7' }`. If the server refuses, the old match stays. */
  @lazy get saveTask() {
    return task(this, function* (values: Readonly<Record<string, string | null>> = {}): Flow<boolean> {
      return yield* trySave(this, values as object, { include: this.matches.join(',') });
    });
  }
}

export function vehicleMatchFields({ sync }: { sync: boolean }) {
  return {
    trailerSetAt: dateTime({ readOnly: true }),
    tractorSetAt: dateTime({ readOnly: true }),
    broker: belongsTo('broker', { sync }),
    trucker: belongsTo('trucker', { sync }),
    trailer: belongsTo('trailer', { sync }),
    tractor: belongsTo('tractor', { sync }),
  };
}
