import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, hasMany, number, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { COMPANY_FIELDS } from '../organizations/company-fields';
import { inForce } from '../settings/in-force';
import { TRUCKER_SETTING_FIELDS } from '../settings/setting-fields';

/** A hauling company. */
export class Trucker extends record(
  'trucker',
  {
    ...COMPANY_FIELDS,
    ...inForce(TRUCKER_SETTING_FIELDS),
    /** Whether the branch assigns the trucker's drivers and trucks. */
    isManaged: boolean,
    isControlledByBroker: boolean,
    manageDriverAssignmentAcknowledgement: boolean,
    notifyWhenShiftUnassigned: boolean,
    unassignedShiftNotificationOffsetSeconds: number,
    groupDailyInvoiceByJobNumber: boolean,
    invoicesGroupedByTimeCardStartDate: boolean,
    isExpectingTruckerShiftSetTimeSheets: boolean,
    timeSheetSubmissionTerms: string,

    broker: belongsTo('broker', { inverse: 'truckers' }),
    truckerSetting: belongsTo('trucker-setting', { readOnly: true }),
    truckerReferral: belongsTo('trucker-referral', { inverse: 'trucker', readOnly: true }),
    truckerInsurance: belongsTo('trucker-insurance', { inverse: 'trucker', readOnly: true }),
    /** The record with this trucker's id in the branch's accounting system. */
    brokerTruckerVendor: belongsTo('broker-vendor', { readOnly: true }),
    defaultTrailer: belongsTo('trailer'),
    tractors: hasMany('tractor'),
    trailers: hasMany('trailer'),
    costCodes: hasMany('cost-code'),
    projectTruckers: hasMany('project-trucker'),
  },
  { is: ['organization', 'has-company-address', 'certifies', 'subject'] },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ companyName: validates.presence(), broker: validates.presence() }));
  }
}
