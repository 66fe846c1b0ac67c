import { belongsTo, hasMany, meta } from '@core/store/fields';
import type { ResourceData } from '@core/store/resource-data';
import type { LoadContext } from '@data/codec/load-hooks';
import { lightCopy } from '@data/records/record';
import { formatJobName } from '@lib/labels/job-labels';
import type { PlanMeta } from '../plans/plan-meta';
import { isNightJob } from '../plans/plan-start';
import { filePlan } from './file-in-date-contexts';

const FOLDER = 'crew-assignment-only';

/** A plan with the fields that the crew calendar and the crew board need. */
export class CrewPlan extends lightCopy(
  FOLDER,
  'job-production-plan',
  // oxfmt-ignore
  [
    'status', 'isOnHold', 'isTemplate', 'jobName', 'jobNumber', 'colorHex', 'explicitColorHex', 'startOn', 'startTime', 'startAt',
    'jobSiteStartAt', 'explicitJobSiteStartOn', 'explicitJobSiteStartTime', 'timeZoneId', 'isManagingCrewRequirements',
    'materialTypeUltimateParentQualifiedNames', 'isNotifyingCrew', 'customer', 'businessUnit', 'planner', 'projectManager',
    'jobSite', 'jobScheduleShifts', 'jobProductionPlanMaterialTypes', 'jobProductionPlanSegments',
    'jobProductionPlanDisplayUnitOfMeasures', 'tons',
  ],
  {
    project: belongsTo('project', { inverse: 'jobProductionPlans' }),
    materialSites: hasMany('material-site', { readOnly: true, sync: true }),
    laborRequirements: hasMany('labor-requirement', { inverse: 'jobProductionPlan', sync: true }),
    equipmentRequirements: hasMany('equipment-requirement', { inverse: 'jobProductionPlan', sync: true }),

    date: belongsTo('crew-assignment-only.date', { inverse: 'jobProductionPlans', clientOnly: true }),
    projectDateContext: belongsTo('crew-assignment-only.project-date-context', {
      inverse: 'jobProductionPlans',
      clientOnly: true,
    }),
    materialSiteDateContexts: hasMany('crew-assignment-only.material-site-date-context', {
      inverse: 'jobProductionPlans',
      clientOnly: true,
    }),

    meta: meta<Pick<PlanMeta, 'crew_requirement_counts'>>(),
  },
) {
  static override afterLoad(plan: ResourceData, context: LoadContext): void {
    filePlan(plan, context);
  }

  get label(): string {
    return this.jobName || formatJobName(this) || 'Unnamed plan';
  }

  get isNightJob(): boolean {
    return isNightJob(this);
  }

  get isInbound(): boolean {
    return this.jobProductionPlanMaterialTypes.some(({ direction }) => direction === 'inbound');
  }

  get isOutbound(): boolean {
    return this.jobProductionPlanMaterialTypes.some(({ direction }) => direction === 'outbound');
  }
}
