import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { waitUntil } from '@core/tasks/waits';
import { without } from '@lib/lists/membership';
import { Entries } from '@ui/inputs/entries';
import type { SaveState } from '@ui/inputs/input-props';
import { createContext } from 'react';

interface Member {
  readonly saveState: SaveState;
  /** Saves the typed text, unless it is being saved already. A text that was refused is sent again. */
  flush(): void;
}

const WEIGHTIEST_FIRST = ['saving', 'failed', 'saved'] as const;

/** Groups the editors of a form that save by themselves. The form can then show one mark and one Save button for all of them. */
export class AutosaveGroup {
  @tracked private accessor members: readonly Member[] = [];

  /** Holds texts that cannot be read, because the editors never get them. */
  readonly entries = new Entries();

  /** Returns a function that removes the editor. */
  join(member: Member): () => void {
    this.members = [...this.members, member];

    return () => (this.members = without(this.members, member));
  }

  get saveState(): SaveState {
    return WEIGHTIEST_FIRST.find((state) => this.members.some((one) => one.saveState === state)) ?? 'idle';
  }

  /** Saves all editors. Returns whether everything was saved. */
  *saveAll(): Flow<boolean> {
    for (const member of this.members) member.flush();
    yield* waitUntil(() => this.saveState !== 'saving');

    return this.entries.check() && this.saveState !== 'failed';
  }
}

export const AutosaveGroupContext = createContext<AutosaveGroup | null>(null);
