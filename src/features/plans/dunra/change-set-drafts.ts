import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import type { Day } from '@lib/dates/day';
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

  readonly #drafts = new Map<string, { draft: ChangeSetDraft; openedOn: Day }>();

  /**
   * Call this when the form opens. If its plans began at "today" on an earlier visit, they begin at the present day now. Otherwise,
   * the next change would also reach the days between.
   */
  open(customerId: string): ChangeSetDraft {
    const { today } = this.use(NavHierarchy);
    const { draft, openedOn } = this.#drafts.get(customerId) ?? {
      draft: observable(newDraft(today), undefined, { deep: false }),
      openedOn: today,
    };
    if (draft.scopeStartOnMin === openedOn) draft.scopeStartOnMin = today;

    this.#drafts.set(customerId, { draft, openedOn: today });
    return draft;
  }
}
