import { Service } from '@core/services/service';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { observable } from 'mobx';
import { type ChangeSetDraft, newDraft } from './change-set-draft';

/** Keeps each customer's form, so that a look at one of a dry run's plans loses nothing. */
export class ChangeSetDrafts extends Service {
  readonly #drafts = new Map<string, ChangeSetDraft>();

  forCustomer(id: string): ChangeSetDraft {
    const today = this.use(DateTimeFormatter).today(this.use(NavHierarchy).timeZoneId);
    const draft = this.#drafts.get(id) ?? observable(newDraft(today), undefined, { deep: false });

    this.#drafts.set(id, draft);
    return draft;
  }
}
