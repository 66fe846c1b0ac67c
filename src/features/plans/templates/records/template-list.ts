import { lightCopies, lightCopy } from '@data/records/record';
import { formatJobName } from '@lib/labels/job-labels';
import { uniq } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { compact, type Maybe } from '@lib/values/presence';

export class TemplatePlan extends lightCopy('job-production-plan.template-list', 'job-production-plan', [
  'status',
  'isTemplate',
  'templateName',
  'templateStartOnMin',
  'templateStartOnMax',
  'jobName',
  'jobNumber',
  'startOn',
  'startTime',
  'plannedTons',
  'colorHex',
  'broker',
  'customer',
  'businessUnit',
  'planner',
  'jobSite',
  'jobProductionPlanMaterialTypes',
  'jobProductionPlanServiceTypeUnitOfMeasures',
]) {
  /** The first day that the template is meant for. */
  get startOnMin(): Maybe<string> {
    return this.templateStartOnMin ?? this.startOn;
  }

  get label(): string {
    return this.templateName || formatJobName(this) || 'Unnamed plan';
  }

  get materialNames(): string {
    return uniq(
      compact(this.jobProductionPlanMaterialTypes.map((material) => material.baseQualifiedName)),
    ).join(', ');
  }

  /** The template's place, materials and size in one line. */
  get summary(): string {
    const tons = this.plannedTons ? `${formatNumber(this.plannedTons)} tons` : '';

    return joinPresent([this.jobSite?.name, this.materialNames, tons], ' · ');
  }
}

export class TemplateMaterial extends lightCopy(
  'job-production-plan.template-list',
  'job-production-plan-material-type',
  ['jobProductionPlan', 'materialType', 'materialSite'],
) {
  get baseQualifiedName(): Maybe<string> {
    return this.materialType?.baseQualifiedName;
  }
}

export class TemplateBillableUnit extends lightCopy(
  'job-production-plan.template-list',
  'job-production-plan-service-type-unit-of-measure',
  ['jobProductionPlan', 'serviceTypeUnitOfMeasure'],
) {
  get serviceTypeUnitOfMeasureName(): Maybe<string> {
    return this.serviceTypeUnitOfMeasure?.name;
  }
}

export class TemplateBroker extends lightCopy('job-production-plan.template-list', 'broker') {}

export const PlainCopies = lightCopies('job-production-plan.template-list', {
  'service-type-unit-of-measure': ['name'],
  'material-type': ['baseQualifiedName', 'displayName'],
  customer: ['companyName', 'broker'],
  'business-unit': ['companyName'],
  user: ['name'],
  'job-site': ['name'],
  'material-site': ['name'],
});
