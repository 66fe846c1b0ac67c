import { APPROVAL_PROCESS } from '../kinds/choice-kinds';
import { ADDRESS, COLOR, CONTACT, LOGO, PHONE } from '../kinds/company-kinds';
import { LOWERCASE_LIST } from '../kinds/lowercase-list';
import { AUDIT } from '../kinds/paired-kinds';
import { HOURS, TIME_OF_DAY } from '../kinds/time-kinds';
import { BOOLEAN, own, setting, TEXT } from './setting-row';

export const COMPANY_ROWS = [
  own('companyName', 'Company name', TEXT),
  own('companyAddress', 'Address', ADDRESS),
  own('phoneNumber', 'Phone number', PHONE),
  own('defaultOperationsContact', 'Default operations contact', CONTACT),
  own('defaultFinancialContact', 'Default financial contact', CONTACT),
];

export const BRANDING_ROWS = [
  setting('logoSvg', 'Logo', LOGO),
  own('primaryColor', 'Primary color', COLOR, { hint: 'Colors the app while this company is in view.' }),
  own('colorHex', 'Color in lists and on boards', COLOR),
];

/** The settings of plans. A branch sets them, and each customer can override them. */
export const PLAN_ROWS = [
  setting('isManagingMaterialSiteStartTiming', 'Manage start timing at material sites', BOOLEAN),
  setting('planRequiredReferenceDataFields', 'Reference data that a plan must have', LOWERCASE_LIST),
  setting('planInvoiceExportableReferenceDataFields', 'Reference data in invoice exports', LOWERCASE_LIST),
  setting('isTruckerIncidentCreationAutomated', 'Create trucker incidents automatically', BOOLEAN),
  setting('maxTruckerCanSubmitMtxnsSeconds', 'Time that truckers have to submit tickets', HOURS),
];

/** The settings of time cards. A branch sets them, and each customer can override them. */
export const TIME_CARD_ROWS = [
  setting('defaultTimeCardApprovalProcess', 'Default time card approval process', APPROVAL_PROCESS, {
    hint: 'Admin: the office approves time cards after the work. Field: the foreman enters the hours at the site.',
  }),
  setting('notifyJobProductionPlanTimeCardApprover', "Notify a plan's time card approver", BOOLEAN),
  setting('isAuditingTimeCardApprovals', 'Audit time card approvals', AUDIT, {
    dependentAttribute: 'auditTimeCardApprovalsStartOn',
  }),
  setting('isAuditingTimeCardApprovalsAutomated', 'Automate the audit of time card approvals', BOOLEAN),
];

/** The settings of reminders. A branch sets them, and each trucker can override them. */
export const REMINDER_ROWS = [
  setting('dayShiftAssignmentReminderTime', 'Day shift assignment reminder', TIME_OF_DAY),
  setting('nightShiftAssignmentReminderTime', 'Night shift assignment reminder', TIME_OF_DAY),
];
