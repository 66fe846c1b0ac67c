import { lazy } from '@core/reactive/lazy';
import { belongsTo, dateTime } from '@core/store/fields';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { trySave } from '@data/persistence/try-save';
import type { BaseModel } from '@data/records/base-model';
import { record } from '@data/records/record';

/** Says which of our vehicles or people a telematics provider's record is. The server keeps the "set at" times. */
export class TelematicsMapping extends record('telematics-mapping', {}, { abstract: true }) {
  /** The relationships that hold a match. */
  protected get matches(): readonly string[] {
    return ['trailer', 'tractor'];
  }

  get isMatched(): boolean {
    // Only the subtypes declare these relationships.
    return this.matches.some((name) => (this as BaseModel).idsOf(name).length > 0);
  }

  /** Saves at once, with a match such as `{ trailerId: '7' }`. A refusal leaves the match that was stored. */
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
