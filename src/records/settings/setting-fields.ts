import { boolean, day, json, string, set } from '@core/store/fields';

const booleanOrNotSet = json<boolean>({ default: null });

/** The settings of truckers. Times are "HH:mm". */
export const TRUCKER_SETTING_FIELDS = {
  dayShiftAssignmentReminderTime: json<string>(),
  nightShiftAssignmentReminderTime: json<string>(),
};

/** The settings of customers. If one is not set, the branch's value applies. */
export const CUSTOMER_SETTING_FIELDS = {
  maxTruckerCanSubmitMtxnsSeconds: json<number>(),
  isAuditingTimeCardApprovals: booleanOrNotSet,
  isAuditingTimeCardApprovalsAutomated: booleanOrNotSet,
  auditTimeCardApprovalsStartOn: day,
  defaultTimeCardApprovalProcess: string({ default: null }),
  notifyJobProductionPlanTimeCardApprover: booleanOrNotSet,
  isTruckerIncidentCreationAutomated: booleanOrNotSet,
  isManagingMaterialSiteStartTiming: booleanOrNotSet,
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
  /** If true, an incident on a shift also creates one on its plan. */
  createJppIncidentsOffTjssIncidents: boolean({ default: true }),
  defaultDuplicatePlanShifts: json<boolean>({ default: true }),
  defaultDuplicatePlanSegments: json<boolean>({ default: true }),
  planRequiresSupplierSpecificMaterialTypes: booleanOrNotSet,
  planRequiresSiteSpecificMaterialTypes: booleanOrNotSet,
  requireExplicitRateEditingPermission: boolean({ default: false }),
  enableUserSourcedSiteEvents: boolean({ default: false }),
  /** If true, operations members of customers and truckers do not see each other's contact details. */
  restrictContactInfoVisibility: boolean({ default: false }),
};
