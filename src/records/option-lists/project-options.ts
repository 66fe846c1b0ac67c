import { Service } from '@core/services/service';
import { QueryAll } from '@data/loading/query-all';
import { recordLists } from '@data/loading/record-list';

const FIRST_PAGE = { sort: 'name', include: 'broker', loadSinglePage: true };

export class ProjectOptions extends Service {
  /** The projects that work can be planned for. A picker that comes back asks only for what has changed. */
  readonly activeInBranch = recordLists(this, 'project', (broker) => ({
    query: { filter: { broker, is_active: true }, include: 'broker,project-manager,developer' },
    holds: (project) => project.brokerId === broker && project.isActive !== false,
    orderBy: (project) => project.name,
    refreshes: { sinceFilter: 'updated_at_min' },
  }));

  /** With the finished ones they are thousands, so only one page loads and a search adds the rest. */
  readonly forBranch = recordLists(this, 'project', (broker) => ({
    query: { ...FIRST_PAGE, filter: { broker } },
    holds: (project) => project.brokerId === broker,
    orderBy: (project) => project.name,
  }));

  search(filter: object) {
    return this.use(QueryAll).perform('project', { ...FIRST_PAGE, filter });
  }
}
