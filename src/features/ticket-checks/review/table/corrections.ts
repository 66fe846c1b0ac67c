import { ViewState } from '@core/views/view-state';
import { UnsavedWork } from '@platform/page/unsaved-work';
import type { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';

export function correctedRecordsOf(ticket: UserSourcedTicket) {
  return [ticket, ...ticket.peek('materialUnitOfMeasureQuantities')].filter(
    (record) => record.hasDirtyAttributesOrRelationships,
  );
}

/**
 * Corrections that the user has typed in a list of tickets. They stay when a row is folded or the table disappears, and are dropped with
 * the page.
 */
export class Corrections extends ViewState {
  private readonly tickets = new Set<UserSourcedTicket>();

  override setUp(): void {
    this.onDestroy(this.use(UnsavedWork).add(() => this.records.length > 0));
    this.onDestroy(() => {
      for (const record of this.records) if (!record.isSaving) record.rollback();
    });
  }

  follow(ticket: UserSourcedTicket): void {
    this.tickets.add(ticket);
  }

  private get records() {
    return [...this.tickets].flatMap(correctedRecordsOf);
  }
}
