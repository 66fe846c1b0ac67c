import { EntriesContext } from '@ui/inputs/entries';
import type { ReactNode } from 'react';
import { type AutosaveGroup, AutosaveGroupContext } from './autosave-group';

/** Adds every `useAutosave` in the children to `group`. */
export function AutosaveScope({ group, children }: { group: AutosaveGroup; children: ReactNode }) {
  return (
    <AutosaveGroupContext value={group}>
      <EntriesContext value={group.entries}>{children}</EntriesContext>
    </AutosaveGroupContext>
  );
}
