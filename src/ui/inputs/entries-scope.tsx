import { useService } from '@core/services/use-service';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { type ReactNode, use, useEffect } from 'react';
import { type Entries, EntriesContext } from './entries';

/** The inputs beneath report to `entries`, whose changes count as unsaved work while this is shown. */
export function EntriesScope({ entries, children }: { entries: Entries; children: ReactNode }) {
  const unsavedWork = useService(UnsavedWork);
  const outer = use(EntriesContext);

  useEffect(() => outer?.include(entries), [outer, entries]);
  useEffect(() => unsavedWork.add(() => entries.hasChanges), [unsavedWork, entries]);
  useEffect(() => () => entries.settle(), [entries]);

  return <EntriesContext value={entries}>{children}</EntriesContext>;
}
