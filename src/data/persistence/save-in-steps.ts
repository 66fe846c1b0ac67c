import type { Run, Work } from '@core/tasks/run';
import type { BaseModel } from '../records/base-model';
import { RecordSaver } from '../store/record-saver';
import type { Store } from '../store/store';
import { toTheEnd } from './to-the-end';

/**
 * Saves several records one after another, also if the user leaves the form. Until the end all of them count as being saved, so
 * leaving the form does not drop their edits.
 */
export function saveInSteps<T>(store: Store, records: readonly BaseModel[], save: () => Work<T>): Run<T> {
  return toTheEnd(store, function* () {
    const saver = this.use(RecordSaver);
    const ends = records.map((record) => saver.begin(record));

    try {
      return yield* save();
    } finally {
      for (const end of ends) end();
    }
  });
}
