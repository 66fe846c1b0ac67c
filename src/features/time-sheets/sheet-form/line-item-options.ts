import { Service } from '@core/services/service';
import { recordLists } from '@data/loading/record-list';

export class LineItemOptions extends Service {
  readonly costCodesOfPlan = recordLists(this, 'job-production-plan-cost-code', (planId) => ({
    query: { filter: { job_production_plan: planId }, include: 'job-production-plan,cost-code' },
    holds: (link) => link.jobProductionPlanId === planId,
    refreshes: 'all',
  }));

  readonly costCodesOfTrucker = recordLists(this, 'cost-code', (truckerId) => ({
    query: { filter: { trucker: truckerId, 'is-active': true }, include: 'organization,trucker' },
    holds: (code) => code.truckerId === truckerId,
    refreshes: 'all',
  }));

  /** The classifications of a subject type. "any" lists all of them. */
  readonly classificationsFor = recordLists(this, 'time-sheet-line-item-classification', (subjectType) => ({
    query: { meta: { 'time-sheet-line-item-classifications': 'can_delete' } },
    holds: ({ subjectTypes }) => subjectType === 'any' || subjectTypes.some((type) => type === subjectType),
    orderBy: ({ name }) => name,
  }));
}
