import { lazy } from '@core/reactive/lazy';
import type { Task } from '@core/tasks/task';
import { lightCopies, lightCopy } from '@data/records/record';
import { formatJobName } from '@lib/labels/job-labels';
import { splitCommaList } from '@lib/lists/membership';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { formatQuantityIn } from '@lib/numbers/format-quantity';
import { allInitials } from '@lib/text/initials';
import { joinPresent } from '@lib/text/join';
import { convertQuantityToMetric } from '@lib/units/quantity';
import { compact, type Maybe } from '@lib/values/presence';
import { deliveredQuantity } from '@records/plans/delivered-quantity';
import { isPatching } from '@records/plans/is-patching';
import { reloadMaterialTask } from '@records/plans/materials/reload-material-task';
import { isNightJob } from '@records/plans/plan-start';

/** A plan's card on the planning board. */
export class BoardPlan extends lightCopy(
  'job-production-plan.schedule',
  'job-production-plan',
  // oxfmt-ignore
  [
    'status', 'startOn', 'startTime', 'startAt', 'jobSiteStartAt', 'timeZoneId', 'isTemplate', 'isOnHold', 'jobName', 'jobNumber',
    'colorHex', 'plannedTons', 'tons', 'materialTypeUltimateParentQualifiedNames', 'customer', 'businessUnit', 'planner',
    'projectManager', 'project',
    'jobProductionPlanMaterialTypes', 'jobProductionPlanSegments', 'jobProductionPlanDisplayUnitOfMeasures',
  ],
) {
  get label(): string {
    return this.jobName || formatJobName(this) || 'Unnamed plan';
  }

  get isNightJob(): boolean {
    return isNightJob(this);
  }

  get isPatchingJob(): boolean {
    return isPatching(this);
  }

  get isNotPatchingJob(): boolean {
    return !this.isPatchingJob;
  }

  get materialNames(): string {
    return joinPresent(
      uniq(this.jobProductionPlanMaterialTypes.map((material) => material.displayName)),
      ', ',
    );
  }

  /** The planned tons, in the plan's preferred unit if they can be converted to it: "4,480 sy", "720 tons". */
  get plannedQuantity(): string {
    const { plannedTons: tons, jobProductionPlanMaterialTypes: materials } = this;
    if (!tons) return '';

    const unit = sortBy(this.jobProductionPlanDisplayUnitOfMeasures, 'importance')[0]?.unitOfMeasure;
    const conversion = { quantity: tons, plan: this, materialType: materials[0]?.materialType };
    const converted = unit ? convertQuantityToMetric(unit, conversion) : undefined;
    const abbreviation = converted === undefined || converted === tons ? 'ton' : unit?.abbreviation;

    return formatQuantityIn(abbreviation, Math.round(converted ?? tons));
  }

  get deliveredQuantity(): string {
    return deliveredQuantity(this.tons);
  }

  get materialSiteIds(): string[] {
    return compact(this.jobProductionPlanMaterialTypes.map((material) => material.materialSiteId));
  }

  get ultimateMaterialTypes(): string[] {
    return splitCommaList(this.materialTypeUltimateParentQualifiedNames);
  }
}

export class BoardSegment extends lightCopy('job-production-plan.schedule', 'job-production-plan-segment', [
  'description',
  'quantity',
  'sequenceIndex',
  'materialType',
  'productionMeasurement',
  'jobProductionPlan',
]) {
  get isValidForAreaMeasurements(): boolean {
    return !!this.productionMeasurementId;
  }
}

export class BoardMaterial extends lightCopy(
  'job-production-plan.schedule',
  'job-production-plan-material-type',
  ['quantity', 'displayName', 'materialSite', 'materialType'],
) {
  get baseQualifiedName(): Maybe<string> {
    return this.materialType?.baseQualifiedName;
  }

  @lazy get reloadTask(): Task<void> {
    return reloadMaterialTask(this);
  }
}

export class BoardUser extends lightCopy('job-production-plan.schedule', 'user', ['name']) {
  get initials(): string {
    return allInitials(this.name);
  }
}

export class BoardBroker extends lightCopy('job-production-plan.schedule', 'broker') {}

export class BoardBusinessUnit extends lightCopy('job-production-plan.schedule', 'business-unit') {}

export const PlainCopies = lightCopies('job-production-plan.schedule', {
  'material-type': ['baseQualifiedName', 'lbsPerCubicFoot'],
  'production-measurement': ['depthInches', 'densityLbsPerCubicFoot', 'jobProductionPlanSegment'],
  'job-production-plan-display-unit-of-measure': ['importance', 'jobProductionPlan', 'unitOfMeasure'],
  'unit-of-measure': ['abbreviation', 'metric'],
  customer: ['companyName', 'defaultTimeZoneId', 'broker'],
  'material-site': ['name'],
  project: ['name'],
});
