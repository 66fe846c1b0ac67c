import { belongsTo, boolean, hasMany, json, meta, string } from '@core/store/fields';
import { eachKey } from '@core/store/merges';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { formatJobLabel } from '@lib/labels/job-labels';
import type { Contact } from './contact';

/** The record that connects a plan with its shifts and tenders. Users hardly see it. */
export class Job extends record(
  'job',
  {
    notes: string,
    dispatchInstructions: string,
    externalJobNumber: string,
    skipMaterialTypeStartSiteTypeValidation: boolean({ default: false, sent: 'whileOn' }),
    excludeTravelMinutesFromTotalHours: boolean,
    jobProductionPlanReferenceData: json<Record<string, string>>({ merge: eachKey }),

    customer: belongsTo('customer'),
    foreman: belongsTo('user'),
    jobSite: belongsTo('job-site', { inverse: 'jobs' }),
    startSite: belongsTo(['job-site', 'material-site', 'parking-site']),
    jobProductionPlan: belongsTo('job-production-plan', { inverse: 'jobs' }),
    /** A single plan, in spite of its name. The plan has this job as its `zombieJob`. */
    lordJobProductionPlans: belongsTo('job-production-plan', { inverse: 'zombieJob' }),

    jobScheduleShifts: hasMany('job-schedule-shift', { inverse: 'job' }),
    brokerTenders: hasMany('broker-tender', { inverse: 'job' }),
    customerTenders: hasMany('customer-tender', { inverse: 'job' }),
    materialSites: hasMany('material-site'),
    materialTypes: hasMany('material-type'),
    serviceTypeUnitOfMeasures: hasMany('service-type-unit-of-measure'),
    trailerClassifications: hasMany('trailer-classification'),
    jobProductionPlanTrailerClassifications: hasMany('job-production-plan-trailer-classification'),
    jobProductionPlanMaterialTypes: hasMany('job-production-plan-material-type'),

    meta: meta<{ contacts: readonly Contact[] }>(),
  },
  { is: ['has-certification-requirement'] },
) {
  /** The name of its plan. A job without a plan is known by its site. */
  get label(): string {
    return formatJobLabel(this.jobProductionPlan) || (this.jobSite?.name ?? '');
  }

  get broker(): RecordOf<'broker'> | null {
    return this.customer?.broker ?? null;
  }

  /** Empty unless the request named the meta key `contacts`. */
  get contacts(): readonly Contact[] {
    return this.meta.contacts ?? [];
  }

  get foremen(): Contact[] {
    return this.contacts.filter((contact) => contact.contact_type === 'Foreman');
  }
}
