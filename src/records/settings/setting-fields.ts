import { boolean, day, json, string, set } from '@core/store/fields';

/** Yes, no, or null for "not set here". */
const unset = json<boolean>({ default: null });

/** Times of day, in the server's form. */
export const TRUCKER_SETTING_FIELDS = {
  dayShiftAssignmentReminderTime: json<string>(),
  nightShiftAssignmentReminderTime: json<string>(),
};

/** If a customer's setting is not set, the branch's value holds. */
export const CUSTOMER_SETTING_FIELDS = {
  maxTruckerCanSubmitMtxnsSeconds: json<number>(),
  isAuditingTimeCardApprovals: unset,
  isAuditingTimeCardApprovalsAutomated: unset,
  auditTimeCardApprovalsStartOn: day,
  defaultTimeCardApprovalProcess: string({ default: null }),
  notifyJobProductionPlanTimeCardApprover: unset,
  isTruckerIncidentCreationAutomated: unset,
  isManagingMaterialSiteStartTiming: unset,
  planRequiredReferenceDataFields: set<string>(),
  planInvoiceExportableReferenceDataFields: set<string>(),
};

export const BROKER_SETTING_FIELDS = {
  ...CUSTOMER_SETTING_FIELDS,
  ...TRUCKER_SETTING_FIELDS,
  isAuditingTimeCardApprovals: boolean({ default: false }),
  isAuditingTimeCardApprovalsAutomated: boolean({ default: false }),
  notifyJobProductionPlanTimeCardApprover: boolean({ default: true }),
  isTruckerIncidentCreationAutomated: json<boolean>({ default: false }),
  /** An incident on a shift also makes one on its plan. */
  createJppIncidentsOffTjssIncidents: boolean({ default: true }),
  defaultDuplicatePlanShifts: json<boolean>({ default: true }),
  defaultDuplicatePlanSegments: json<boolean>({ default: true }),
  planRequiresSupplierSpecificMaterialTypes: unset,
  planRequiresSiteSpecificMaterialTypes: unset,
  requireExplicitRateEditingPermission: boolean({ default: false }),
  enableUserSourcedSiteEvents: boolean({ default: false }),
  /** Operations members of customers and truckers don't see one another's contact details. */
  restrictContactInfoVisibility: boolean({ default: false }),
};
