import { FEEDBACK_REASONS, VISIBLE_PLAN_STATUSES, WEEKDAYS } from '../kinds/choice-kinds';
import { LONG_TEXT } from '../kinds/company-kinds';
import { DAYS_THRESHOLD, GPS_FREQUENCY } from '../kinds/paired-kinds';
import { RATE_AGREEMENT_TEMPLATE } from '../kinds/rate-agreement-template';
import { CUSTOMERS } from '../kinds/record-kinds';
import { MAX_UNTRACKED_MINUTES } from '../kinds/time-kinds';
import { ADMINS, BOOLEAN, grouped, own, setting, TEXT, wholeNumberOf } from './setting-row';
import { BRANDING_ROWS, COMPANY_ROWS, PLAN_ROWS, REMINDER_ROWS, TIME_CARD_ROWS } from './shared-settings';

export const BRANCH_SETTINGS = grouped({
  Company: [
    ...COMPANY_ROWS,
    own('abbreviation', 'Abbreviation', TEXT),
    own('helpText', 'Help text', LONG_TEXT, { hint: 'Tells users how to reach this branch.' }),
  ],

  Branding: BRANDING_ROWS,

  Plans: [
    setting('defaultDuplicatePlanShifts', 'Copy shifts when duplicating a plan', BOOLEAN),
    setting('defaultDuplicatePlanSegments', 'Copy segments when duplicating a plan', BOOLEAN),
    setting('planRequiresSupplierSpecificMaterialTypes', "Require a supplier's own material types", BOOLEAN),
    setting('planRequiresSiteSpecificMaterialTypes', "Require a site's own material types", BOOLEAN),
    own('isManagingQualityControlRequirements', 'Manage quality control requirements', BOOLEAN),
    own(
      'customerOperationsVisiblePlanStatuses',
      'Plan statuses that customer operations see',
      VISIBLE_PLAN_STATUSES,
    ),
    ...PLAN_ROWS,
  ],

  Shifts: [
    own('setsShiftMaterialTransactionExpectations', 'Set ticket expectations for shifts', BOOLEAN),
    setting('createJppIncidentsOffTjssIncidents', 'Create plan incidents from shift incidents', BOOLEAN),
    setting('enableUserSourcedSiteEvents', 'Let users report site events', BOOLEAN),
    own('allowDriversCreateIncidents', 'Let drivers create incidents', BOOLEAN, {
      hint: 'Each customer can decide otherwise for its own work.',
    }),
    own('disabledShiftFeedbackReasons', 'Disabled shift feedback reasons', FEEDBACK_REASONS),
  ],

  'Time Cards': TIME_CARD_ROWS,

  Notifications: [
    ...REMINDER_ROWS,
    own('notifyDriverWhenGpsUnavailable', 'Notify drivers whose GPS is unavailable', GPS_FREQUENCY, {
      dependentAttribute: 'gpsUnavailableDriverNotificationFrequencySeconds',
    }),
    own(
      'gpsNotificationMaxUntrackedMinutes',
      'Longest time without GPS before notifying',
      MAX_UNTRACKED_MINUTES,
    ),
    own('isMissingTimeCardReminderEnabled', 'Remind of missing time cards', DAYS_THRESHOLD, {
      dependentAttribute: 'missingTimeCardReminderThresholdSeconds',
    }),
    own('activeEquipmentRentalNotificationDays', 'Days to notify of active equipment rentals', WEEKDAYS),
  ],

  Billing: [
    own('defaultCustomerPaymentTerms', 'Default customer payment terms', wholeNumberOf('days')),
    own('defaultTruckerPaymentTerms', 'Default trucker payment terms', wholeNumberOf('days')),
    own(
      'defaultCustomerRateAgreementTemplate',
      'Default customer rate agreement template',
      RATE_AGREEMENT_TEMPLATE,
    ),
    own('groupDailyInvoiceByJobNumber', 'Group daily invoices by job number', BOOLEAN),
    own('quickbooksEnabledCustomerIds', 'QuickBooks-enabled customers', CUSTOMERS),
  ],

  Access: [
    setting('requireExplicitRateEditingPermission', 'Require a permission to edit rates', BOOLEAN, {
      hint: "If this is off, a trucker's managers can change what the branch pays them.",
    }),
    setting('restrictContactInfoVisibility', 'Restrict contact information', BOOLEAN, {
      hint: "Operations members of customers and truckers don't see one another's details.",
    }),
    own('canCustomersSeeDriverContactInformation', "Show customers the drivers' phone numbers", BOOLEAN),
    own('makeTruckerReportCardVisibleToTruckers', 'Show truckers their report card', BOOLEAN),
  ],

  Administration: [
    own('isActive', 'Active', BOOLEAN, { editableBy: ADMINS }),
    own('slackNtfyChannel', 'Slack notification channel', TEXT, { editableBy: ADMINS }),
    own('slackMeridaneChannel', 'Slack Meridane channel', TEXT, { editableBy: ADMINS }),
  ],
});
