import { Service } from '@core/services/service';
import { type RecordList, recordLists } from '@data/loading/record-list';
import type { Maybe } from '@lib/values/presence';

export class ProjectCostCodes extends Service {
  /** Lists a project's cost codes: those of one customer, or else of all. */
  forProject(projectId: Maybe<string>, customerId?: Maybe<string>): RecordList<'project-cost-code'> {
    return this.lists(projectId && `${projectId}|${customerId ?? ''}`);
  }

  private readonly lists = recordLists(this, 'project-cost-code', (scope) => {
    const [project, customer] = scope.split('|');

    return {
      query: {
        filter: { project, ...(customer && { customer }) },
        include: 'project-customer,cost-code,project,customer',
      },
      holds: (code) => code.projectId === project && (!customer || code.customerId === customer),
      orderBy: (code) => code.costCodeLabel,
      refreshes: 'all',
    };
  });
}
