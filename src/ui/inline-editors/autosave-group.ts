import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { waitUntil } from '@core/tasks/waits';
import { without } from '@lib/lists/membership';
import { Entries } from '@ui/inputs/entries';
import type { SaveState } from '@ui/inputs/input-props';
import { createContext } from 'react';

interface Member {
  readonly saveState: SaveState;
  /** Sends what is typed and not on its way, a refused value included. */
  flush(): void;
}

const WEIGHTIEST_FIRST = ['saving', 'failed', 'saved'] as const;

/** The editors of one form that save by themselves, for a mark and a Save button that speak for them all. */
export class AutosaveGroup {
  @tracked private accessor members: readonly Member[] = [];

  /** For the texts that cannot be read, which never reach their editors. */
  readonly entries = new Entries();

  /** Returns how to leave again. */
  join(member: Member): () => void {
    this.members = [...this.members, member];

    return () => (this.members = without(this.members, member));
  }

  get saveState(): SaveState {
    return WEIGHTIEST_FIRST.find((state) => this.members.some((one) => one.saveState === state)) ?? 'idle';
  }

  /** Returns whether everything was stored. */
  *saveAll(): Flow<boolean> {
    for (const member of this.members) member.flush();
    yield* waitUntil(() => this.saveState !== 'saving');

    return this.entries.check() && this.saveState !== 'failed';
  }
}

export const AutosaveGroupContext = createContext<AutosaveGroup | null>(null);
