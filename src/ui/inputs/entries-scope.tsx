import { useService } from '@core/services/use-service';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { type ReactNode, use, useEffect } from 'react';
import { type Entries, EntriesContext, KeptEntries } from './entries';
import { SavesItself } from './use-entry';

/** Makes its inputs report to `entries`. While they are on the page, their changes count as unsaved work. */
export function EntriesScope({ entries, children }: { entries: Entries; children: ReactNode }) {
  const unsavedWork = useService(UnsavedWork);
  const outer = use(EntriesContext);
  const { within } = use(KeptEntries);

  useEffect(() => outer?.include(entries), [outer, entries]);
  useEffect(() => unsavedWork.add(() => entries.hasChanges), [unsavedWork, entries]);
  useEffect(() => {
    for (const piece of within) piece.add(entries);
    return () => within.forEach((piece) => piece.delete(entries));
  }, [within, entries]);
  useEffect(() => () => entries.settle(), [entries]);

  // A dialog may open from a field that saves at once, but the fields in the dialog do not.
  return (
    <EntriesContext value={entries}>
      <SavesItself value={false}>{children}</SavesItself>
    </EntriesContext>
  );
}
