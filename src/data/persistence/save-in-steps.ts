import type { Run, Work } from '@core/tasks/run';
import type { BaseModel } from '../records/base-model';
import { RecordSaver } from '../store/record-saver';
import type { Store } from '../store/store';
import { toTheEnd } from './to-the-end';

/**
 * A save of several records, of which the later ones need the earlier ones. It goes on if the caller is cancelled. All
 * of the records count as being saved until its end, so leaving the form meanwhile takes back none of their edits.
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
