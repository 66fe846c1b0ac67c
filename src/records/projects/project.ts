import { belongsTo, boolean, dateTime, day, hasMany, json, meta, string } from '@core/store/fields';
import { record } from '@data/records/record';

export const isInactiveExplicitOptions = [
  { value: null, label: 'Automatic' },
  { value: false, label: 'Active' },
  { value: true, label: 'Inactive' },
] as const;

export const isPrevailingWageExplicitOptions = [
  { value: null, label: 'Same as developer' },
  { value: true, label: 'Yes' },
  { value: false, label: 'No' },
] as const;

const PART = { inverse: 'project' };

/** Work for one developer, which can take many days and plans. */
export class Project extends record(
  'project',
  {
    name: string,
    number: string,
    dueOn: day,
    isInactiveExplicit: json<boolean>({ default: null }),
    isPrevailingWageExplicit: json<boolean>({ default: null }),
    isTimeCardPayrollCertificationRequiredExplicit: json<boolean>({ default: null }),
    isActive: boolean({ readOnly: true }),
    isPrevailingWage: boolean({ readOnly: true }),
    updatedAt: dateTime({ readOnly: true }),
    meta: meta<{ is_time_card_payroll_certification_required: boolean }>(),

    broker: belongsTo('broker'),
    developer: belongsTo('developer'),
    projectManager: belongsTo('user'),
    estimator: belongsTo('user'),
    projectMarginMatrix: belongsTo('project-margin-matrix', { ...PART, readOnly: true }),
    bidEstimateSet: belongsTo('project-estimate-set'),
    /** The forecast, in spite of its name. */
    actualEstimateSet: belongsTo('project-estimate-set'),
    possibleEstimateSet: belongsTo('project-estimate-set'),

    jobProductionPlans: hasMany('job-production-plan', PART),
    actionItems: hasMany('action-item', PART),
    projectCustomers: hasMany('project-customer', PART),
    projectTruckers: hasMany('project-trucker', PART),
    projectMaterialTypes: hasMany('project-material-type', PART),
    projectCostCodes: hasMany('project-cost-code', PART),
    projectLaborClassifications: hasMany('project-labor-classification', PART),
    projectTrailerClassifications: hasMany('project-trailer-classification', PART),
    projectPhases: hasMany('project-phase', PART),
    revenueItems: hasMany('project-revenue-item', PART),
    projectEstimateSets: hasMany('project-estimate-set', PART),
    liteProjectEstimateSets: hasMany('project-estimate-set-lite', { ...PART, clientOnly: true }),
    customers: hasMany('customer', { readOnly: true }),
    costCodes: hasMany('cost-code', { inverse: 'projects', readOnly: true }),
  },
  {
    is: [
      'has-actual-amounts',
      'developer-reference-subject',
      'has-certification-requirement',
      'attachable',
      'commentable',
      'action-item-source',
    ],
  },
) {
  get isInactiveExplicitLabel(): string | undefined {
    return isInactiveExplicitOptions.find(({ value }) => value === this.isInactiveExplicit)?.label;
  }

  get isTimeCardPayrollCertificationRequired(): boolean | undefined {
    return this.meta.is_time_card_payroll_certification_required;
  }
}
