import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, day, hasMany, json, meta, number, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { COMPANY_FIELDS } from '../organizations/company-fields';
import { inForce } from '../settings/in-force';
import { CUSTOMER_SETTING_FIELDS } from '../settings/setting-fields';
import { findCustomerVendor } from './find-customer-vendor';

export const billingRequirements = ['none', 'job_number', 'purchase_order', 'on_site'] as const;

/** A contractor for whom a branch hauls material. */
export class Customer extends record(
  'customer',
  {
    ...COMPANY_FIELDS,
    ...inForce(CUSTOMER_SETTING_FIELDS),
    qualifiedName: string,
    isControlledByBroker: boolean,
    isOnlyForEquipmentMovement: boolean,
    canManageCrewRequirements: boolean({ default: false }),
    isExpectingCrewRequirementTimeSheets: boolean,
    expectingCrewRequirementTimeSheetsOn: day,
    planEstimatesCostCodesVia: string,
    /** Null if the branch's value applies. */
    allowDriversCreateIncidents: json<boolean>({ default: null }),
    /** Drivers call this number. Without one, they call their own trucker. */
    dispatchPhoneNumber: string,
    dispatchPhoneNumberFormatted: string({ readOnly: true }),
    /** The e-mail addresses that get every lineup summary. */
    sendLineupSummariesTo: json<string | readonly string[]>(),
    billingRequirement: string<(typeof billingRequirements)[number]>(),
    defaultAutomaticSubmissionDelayMinutes: number,
    defaultDelayAutomaticSubmissionAfterHours: boolean,

    broker: belongsTo('broker', { inverse: 'customers' }),
    customerSetting: belongsTo('customer-setting', { readOnly: true }),
    defaultDispatchContact: belongsTo('user'),
    defaultContractor: belongsTo('contractor'),
    requiredCertificationTypes: hasMany('certification-type'),
    /** The record with this customer's id in the branch's accounting system. */
    brokerCustomerVendor: belongsTo('broker-customer', { readOnly: true }),
    customerTruckers: hasMany('customer-trucker', { inverse: 'customer' }),
    costCodes: hasMany('cost-code'),
    jobSites: hasMany('job-site'),

    meta: meta<{
      trucker_options: readonly { id: string; name: string }[];
      default_lineup_job_schedule_shift_is_brokered: boolean;
    }>(),
  },
  { is: ['organization', 'has-company-address', 'subject'] },
) {
  get truckerOptions() {
    return this.meta.trucker_options;
  }

  /** The record with the branch's id in this customer's accounting system. */
  get customerVendor(): RecordOf<'customer-vendor'> | undefined {
    return this.customerVendorTask.value;
  }

  @lazy get customerVendorTask(): ComputedTask<RecordOf<'customer-vendor'> | undefined> {
    return computedTask(
      this as Customer,
      () => [this.id, this.brokerId],
      function* () {
        return yield* findCustomerVendor(this, yield* this.load('broker'));
      },
    );
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({ companyName: validates.presence(), broker: validates.presence() }));
  }
}
