import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { observable } from 'mobx';
import type { ChangeSetRun } from './apply-as-tried';
import { type ChangeSetDraft, newDraft } from './change-set-draft';

/** Keeps each customer's form and its result, so that the user can look at a plan and come back. */
export class ChangeSetDrafts extends Service {
  readonly lastAttempts = observable.map<string, ChangeSetRun>([], { deep: false });

  /**
   * Applies a change set, even after the user has left the page. While this runs, the same dry run cannot be applied a second
   * time.
   */
  readonly applyTask = task(this, { policy: 'drop' }, (apply: () => Flow) => apply());

  readonly #drafts = new Map<string, ChangeSetDraft>();

  forCustomer(id: string): ChangeSetDraft {
    const today = this.use(NavHierarchy).today;
    const draft = this.#drafts.get(id) ?? observable(newDraft(today), undefined, { deep: false });

    this.#drafts.set(id, draft);
    return draft;
  }
}
