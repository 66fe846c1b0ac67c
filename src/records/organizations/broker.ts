import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, hasMany, json, number, string, set } from '@core/store/fields';
import { eachItem } from '@core/store/merges';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';
import { inForce } from '../settings/in-force';
import { BROKER_SETTING_FIELDS } from '../settings/setting-fields';
import { COMPANY_FIELDS } from './company-fields';

const DEFAULT_PAYMENT_TERMS_DAYS = 30;

/** A branch: the company that finds truckers for its customers. */
export class Broker extends record(
  'broker',
  {
    ...COMPANY_FIELDS,
    ...inForce(BROKER_SETTING_FIELDS),
    abbreviation: string,
    helpText: string,
    centerLatitude: string({ readOnly: true }),
    centerLongitude: string({ readOnly: true }),
    slackNtfyChannel: string,
    slackMeridaneChannel: string,
    defaultTruckerPaymentTerms: number({ default: DEFAULT_PAYMENT_TERMS_DAYS }),
    defaultCustomerPaymentTerms: number({ default: DEFAULT_PAYMENT_TERMS_DAYS }),
    /** Numbers of weekdays. Sunday is 0. */
    activeEquipmentRentalNotificationDays: set<number>(),
    groupDailyInvoiceByJobNumber: boolean,
    makeTruckerReportCardVisibleToTruckers: boolean,
    canCustomersSeeDriverContactInformation: boolean,
    allowDriversCreateIncidents: boolean,
    setsShiftMaterialTransactionExpectations: boolean,
    isManagingQualityControlRequirements: boolean,
    customerOperationsVisiblePlanStatuses: json<readonly string[]>({ merge: eachItem }),
    /** The slugs of the reasons that users cannot choose. */
    disabledShiftFeedbackReasons: json<readonly string[]>({ merge: eachItem }),
    quickbooksEnabledCustomerIds: json<readonly number[]>({ merge: eachItem }),
    gpsNotificationMaxUntrackedMinutes: number,
    notifyDriverWhenGpsUnavailable: boolean,
    gpsUnavailableDriverNotificationFrequencySeconds: number,
    isMissingTimeCardReminderEnabled: boolean,
    missingTimeCardReminderThresholdSeconds: number,

    brokerSetting: belongsTo('broker-setting', { readOnly: true }),
    defaultDispatchContact: belongsTo('user'),
    defaultCustomerRateAgreementTemplate: belongsTo('rate-agreement'),
    customers: hasMany('customer'),
    truckers: hasMany('trucker'),
    controlledCustomers: hasMany('customer', { readOnly: true }),
    controlledTruckers: hasMany('trucker', { readOnly: true }),
    crafts: hasMany('craft'),
    qualityControlClassifications: hasMany('quality-control-classification', { inverse: 'broker' }),
    ticketReportTypes: hasMany('ticket-report-type'),
  },
  { is: ['organization', 'has-company-address', 'has-certification-requirement', 'subject'] },
) {
  get name(): Maybe<string> {
    return this.companyName;
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({ companyName: validates.presence() }));
  }
}
