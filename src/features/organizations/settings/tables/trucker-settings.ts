import { ACKNOWLEDGEMENT_SUBSCRIPTIONS } from '../kinds/acknowledgement-subscriptions';
import { LONG_TEXT } from '../kinds/company-kinds';
import { NOTIFY_WITH_HOURS } from '../kinds/paired-kinds';
import { BOOLEAN, BRANCH_MANAGERS, grouped, inheriting, own } from './setting-row';
import { BRANDING_ROWS, COMPANY_ROWS, REMINDER_ROWS } from './shared-settings';

export const TRUCKER_SETTINGS = grouped({
  Company: COMPANY_ROWS,
  Branding: BRANDING_ROWS,

  Shifts: [
    own('manageDriverAssignmentAcknowledgement', 'Drivers acknowledge their assignments', BOOLEAN),
    own(
      'shiftAcknowledgementSubscriptions',
      'Shift acknowledgement subscriptions',
      ACKNOWLEDGEMENT_SUBSCRIPTIONS,
      {
        hint: 'These people get a message when a driver acknowledges a shift.',
      },
    ),
    own('notifyWhenShiftUnassigned', 'Notify of shifts without a driver', NOTIFY_WITH_HOURS, {
      dependentAttribute: 'unassignedShiftNotificationOffsetSeconds',
    }),
    ...REMINDER_ROWS.map(inheriting),
  ],

  'Time Sheets': [
    own('isExpectingTruckerShiftSetTimeSheets', 'Expect time sheets from drivers', BOOLEAN, {
      hint: "Drivers enter each day's hours by cost code.",
    }),
    own('timeSheetSubmissionTerms', 'Terms of time sheets', LONG_TEXT, {
      hint: 'Drivers read them when they submit a time sheet.',
    }),
  ],

  Billing: [
    own('groupDailyInvoiceByJobNumber', 'Group daily invoices by job number', BOOLEAN),
    own('invoicesGroupedByTimeCardStartDate', 'Group invoices by time card start date', BOOLEAN),
  ],

  Administration: [
    own('isActive', 'Active', BOOLEAN, { editableBy: BRANCH_MANAGERS }),
    own('isManaged', 'Managed', BOOLEAN, {
      hint: 'The branch assigns its drivers and trucks.',
      editableBy: BRANCH_MANAGERS,
    }),
    own('isControlledByBroker', 'Controlled by the branch', BOOLEAN, { editableBy: BRANCH_MANAGERS }),
  ],
});
