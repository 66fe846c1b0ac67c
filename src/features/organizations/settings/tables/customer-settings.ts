import { BILLING_REQUIREMENT, COST_CODES_VIA } from '../kinds/choice-kinds';
import { PHONE } from '../kinds/company-kinds';
import { EMAIL_ADDRESSES } from '../kinds/lowercase-list';
import { EXPECTING_WITH_DATE } from '../kinds/paired-kinds';
import { CERTIFICATION_TYPES, CONTRACTOR, RAW_SALES_CUSTOMER_ID } from '../kinds/record-kinds';
import { BOOLEAN, BRANCH_MANAGERS, grouped, inheriting, own, wholeNumberOf } from './setting-row';
import { BRANDING_ROWS, COMPANY_ROWS, PLAN_ROWS, TIME_CARD_ROWS } from './shared-settings';

export const CUSTOMER_SETTINGS = grouped({
  Company: COMPANY_ROWS,
  Branding: BRANDING_ROWS,

  Plans: [
    own('defaultContractor', 'Default contractor', CONTRACTOR),
    own('planEstimatesCostCodesVia', 'Estimate cost codes via', COST_CODES_VIA),
    own('requiredCertificationTypes', 'Required certification types', CERTIFICATION_TYPES),
    own('allowDriversCreateIncidents', 'Let drivers create incidents', BOOLEAN, {
      isInheritable: true,
      valueIfBlank: 'Same as the branch',
    }),
    ...PLAN_ROWS.map(inheriting),
  ],

  Dispatch: [
    own('dispatchPhoneNumber', 'Dispatch phone number', PHONE, {
      hint: 'Drivers call it during a shift. Without one, they call their own trucker.',
    }),
    own('sendLineupSummariesTo', 'Recipients of lineup summaries', EMAIL_ADDRESSES),
  ],

  Crews: [
    own('canManageCrewRequirements', 'Manage crew requirements', BOOLEAN),
    own('isExpectingCrewRequirementTimeSheets', 'Expect time sheets from crews', EXPECTING_WITH_DATE, {
      dependentAttribute: 'expectingCrewRequirementTimeSheetsOn',
      hint: 'If you switch this off, approve the entered time sheets first. Afterwards they only show on the pages of their plans.',
    }),
  ],

  'Time Cards': [
    ...TIME_CARD_ROWS.map(inheriting),
    own(
      'defaultAutomaticSubmissionDelayMinutes',
      'Delay before automatic submission',
      wholeNumberOf('minutes'),
    ),
    own('defaultDelayAutomaticSubmissionAfterHours', 'Delay automatic submission after hours', BOOLEAN),
  ],

  Billing: [
    own('billingRequirement', 'Billing requirement', BILLING_REQUIREMENT),
    own('rawSalesCustomerId', 'Raw sales customer ID', RAW_SALES_CUSTOMER_ID),
  ],

  Administration: [
    own('isActive', 'Active', BOOLEAN, { editableBy: BRANCH_MANAGERS }),
    own('isControlledByBroker', 'Controlled by the branch', BOOLEAN, { editableBy: BRANCH_MANAGERS }),
    own('isOnlyForEquipmentMovement', 'Only for equipment movement', BOOLEAN, {
      editableBy: BRANCH_MANAGERS,
    }),
  ],
});
