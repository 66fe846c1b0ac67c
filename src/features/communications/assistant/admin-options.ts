import { Service } from '@core/services/service';
import { recordLists } from '@data/loading/record-list';

/** The administrators to whom a question can be assigned. */
export class AdminOptions extends Service {
  readonly #lists = recordLists(this, 'triage-management-system.user', () => ({
    query: { filter: { is_admin: true } },
    orderBy: (user) => user.name,
  }));

  readonly all = this.#lists('all');
}
