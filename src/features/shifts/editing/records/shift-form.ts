import { boolean, hasMany, meta } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { sortBy } from '@lib/lists/sort-by';
import { toNumber } from '@lib/numbers/parse-number';
import { convertQuantityToMetric } from '@lib/units/quantity';
import type { Maybe } from '@lib/values/presence';
import { computeStartAt } from '@records/plans/plan-start';

export class ShiftFormPlan extends lightCopy(
  'job-production-plan.shift-form',
  'job-production-plan',
  [
    'isTemplate',
    'startOn',
    'startTime',
    'timeZoneId',
    'jobSiteStartAt',
    'calculatedMaterialSiteStartAt',
    'tonsPerCycle',
    'areShiftsExpectingTimeCards',
    'customer',
    'defaultTrucker',
    'zombieJob',
    'lineupJobProductionPlans',
    'jobSite',
    'startSite',
    'project',
    'jobProductionPlanTrailerClassifications',
    'jobProductionPlanDisplayUnitOfMeasures',
    'jobProductionPlanSegments',
    'meta',
  ],
  { materialSites: hasMany('material-site', { readOnly: true }) },
) {
  get isTemplateOnly(): boolean {
    return this.isTemplate && !this.startOn;
  }

  get startAtComputed(): Date | null {
    return computeStartAt(this);
  }

  get lineupId(): Maybe<string> {
    return this.lineupJobProductionPlans[0]?.lineupId;
  }

  get startSiteOptions(): (ShiftFormJobSite | ShiftFormMaterialSite)[] {
    const plants = this.materialSites.filter((site) => site.canBeStartSite);
    return this.jobSite ? [this.jobSite, ...new Set(plants)] : [];
  }

  get defaultLbsPerCubicFoot(): number | null {
    return toNumber(this.meta.default_lbs_per_cubic_ft);
  }

  /** The plan's first display unit. Undefined if tons cannot be converted to it. */
  get preferredDisplayUnitOfMeasure(): ShiftFormUnit | undefined {
    const unit = sortBy(this.jobProductionPlanDisplayUnitOfMeasures, 'importance')[0]?.unitOfMeasure;

    return unit && convertQuantityToMetric(unit, { quantity: 1, plan: this }) ? unit : undefined;
  }

  /** Converts tons to the preferred display unit. With `inverse`, converts that unit to tons. */
  convertQuantity(quantity: Maybe<number>, { inverse = false } = {}): number | null {
    const unit = this.preferredDisplayUnitOfMeasure;

    return (unit && convertQuantityToMetric(unit, { quantity, plan: this, inverse })) ?? quantity ?? null;
  }
}

export class ShiftFormSite extends lightCopy(
  'job-production-plan.shift-form',
  'site',
  ['name', 'address'],
  {},
  { abstract: true },
) {}

export class ShiftFormJobSite extends lightCopy(
  'job-production-plan.shift-form',
  'job-site',
  [],
  {},
  { extends: ShiftFormSite },
) {}

export class ShiftFormMaterialSite extends lightCopy(
  'job-production-plan.shift-form',
  'material-site',
  ['canBeStartSite'],
  {},
  { extends: ShiftFormSite },
) {}

export class ShiftFormUnit extends lightCopy('job-production-plan.shift-form', 'unit-of-measure', [
  'name',
  'abbreviation',
  'metric',
]) {}

export class ShiftFormPlanTrailerClassification extends lightCopy(
  'job-production-plan.shift-form',
  'job-production-plan-trailer-classification',
  ['trailerClassificationEquivalentIds', 'trailerClassification'],
  { meta: meta<{ trailer_classification_equivalents: readonly { name: string }[] }>() },
) {
  /** The trailer classes that the plan accepts instead of this one. */
  get trailerClassificationEquivalents(): readonly { name: string }[] | undefined {
    return this.meta.trailer_classification_equivalents;
  }
}

export class ShiftFormSegment extends lightCopy(
  'job-production-plan.shift-form',
  'job-production-plan-segment',
  ['jobProductionPlan', 'productionMeasurement'],
) {
  get isValidForAreaMeasurements(): boolean {
    return !!this.productionMeasurementId;
  }
}

export class ShiftFormCustomer extends lightCopy('job-production-plan.shift-form', 'customer', [], {
  setsShiftMaterialTransactionExpectations: boolean({ readOnly: true }),
}) {}

export const PlainCopies = lightCopies('job-production-plan.shift-form', {
  'job-production-plan-display-unit-of-measure': [
    'importance',
    'importancePosition',
    'jobProductionPlan',
    'unitOfMeasure',
  ],
  'production-measurement': ['depthInches', 'densityLbsPerCubicFoot', 'jobProductionPlanSegment'],
  'trailer-classification': ['name'],
  'lineup-job-production-plan': ['lineup'],
  lineup: [],
  project: [],
  job: [],
  trucker: ['companyName'],
});
