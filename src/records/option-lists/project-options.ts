import { Service } from '@core/services/service';
import { QueryAll } from '@data/loading/query-all';
import { recordLists } from '@data/loading/record-list';

const FIRST_PAGE = { sort: 'name', include: 'broker', loadSinglePage: true };

export class ProjectOptions extends Service {
  /** The projects for which work can be planned. When a picker opens again, only the changes are loaded. */
  readonly activeInBranch = recordLists(this, 'project', (broker) => ({
    query: { filter: { broker, is_active: true }, include: 'broker,project-manager,developer' },
    holds: (project) => project.brokerId === broker && project.isActive !== false,
    orderBy: (project) => project.name,
    refreshes: { sinceFilter: 'updated_at_min' },
  }));

  /**
   * All projects of a branch, including the finished ones. There are thousands, so this loads the first page, and a search finds
   * the others.
   */
  readonly forBranch = recordLists(this, 'project', (broker) => ({
    query: { ...FIRST_PAGE, filter: { broker } },
    holds: (project) => project.brokerId === broker,
    orderBy: (project) => project.name,
  }));

  search(filter: object) {
    return this.use(QueryAll).perform('project', { ...FIRST_PAGE, filter });
  }
}
