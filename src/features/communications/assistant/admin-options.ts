import { Service } from '@core/services/service';
import { recordLists } from '@data/loading/record-list';

/** Lists the administrators, so that a question can be assigned to one. */
export class AdminOptions extends Service {
  readonly #lists = recordLists(this, 'triage-management-system.user', () => ({
    query: { filter: { is_admin: true } },
    orderBy: (user) => user.name,
  }));

  readonly all = this.#lists('all');
}
