import { belongsTo, hasMany } from '@core/store/fields';

const PART = { inverse: 'jobProductionPlan' };

export const planRelationships = {
  customer: belongsTo('customer'),
  broker: belongsTo('broker'),
  businessUnit: belongsTo('business-unit'),
  developer: belongsTo('developer'),
  contractor: belongsTo('contractor'),
  defaultTrucker: belongsTo('trucker'),
  project: belongsTo('project'),
  planner: belongsTo('user'),
  projectManager: belongsTo('user'),
  createdBy: belongsTo('user'),
  certifiedWeigher: belongsTo('developer-certified-weigher'),
  jobSite: belongsTo('job-site'),
  startSite: belongsTo(['job-site', 'material-site']),
  /** The template from which the plan was made. */
  template: belongsTo('job-production-plan'),
  safetyMeeting: belongsTo('meeting'),
  equipmentMovementTrip: belongsTo('equipment-movement-trip'),
  equipmentMovementTripCustomerCostAllocation: belongsTo('equipment-movement-trip-customer-cost-allocation', {
    readOnly: true,
  }),
  lineupJobProductionPlan: belongsTo('lineup-job-production-plan', { readOnly: true }),
  /** The job that connects the plan with its shifts and tenders. Users do not see it. */
  zombieJob: belongsTo('job', { inverse: 'lordJobProductionPlans' }),
  actualSupplyDemandBalance: belongsTo('job-production-plan-supply-demand-balance', { readOnly: true }),
  plannedSupplyDemandBalance: belongsTo('job-production-plan-supply-demand-balance', { readOnly: true }),
  jobProductionPlanJobSiteLocationEstimate: belongsTo('job-production-plan-job-site-location-estimate', {
    ...PART,
    readOnly: true,
  }),
  driverMovementObservation: belongsTo('driver-movement-observation', { ...PART, readOnly: true }),

  jobs: hasMany('job', PART),
  jobSiteTimes: hasMany('job-site-time', PART),
  jobProductionPlanSegments: hasMany('job-production-plan-segment', PART),
  jobProductionPlanMaterialTypes: hasMany('job-production-plan-material-type', PART),
  jobProductionPlanMaterialSites: hasMany('job-production-plan-material-site', PART),
  jobProductionPlanLocations: hasMany('job-production-plan-location', PART),
  jobProductionPlanAlarms: hasMany('job-production-plan-alarm', PART),
  jobProductionPlanBroadcastMessages: hasMany('job-production-plan-broadcast-message', PART),
  jobProductionPlanCostCodes: hasMany('job-production-plan-cost-code', PART),
  jobProductionPlanDisplayUnitOfMeasures: hasMany('job-production-plan-display-unit-of-measure', PART),
  jobProductionPlanProjectPhaseRevenueItems: hasMany('job-production-plan-project-phase-revenue-item', PART),
  jobProductionPlanSafetyRisks: hasMany('job-production-plan-safety-risk', PART),
  jobProductionPlanServiceTypeUnitOfMeasures: hasMany(
    'job-production-plan-service-type-unit-of-measure',
    PART,
  ),
  jobProductionPlanServiceTypeUnitOfMeasureCohorts: hasMany(
    'job-production-plan-service-type-unit-of-measure-cohort',
    PART,
  ),
  jobProductionPlanStatusChanges: hasMany('job-production-plan-status-change', PART),
  jobProductionPlanSubscriptions: hasMany('job-production-plan-subscription', PART),
  jobProductionPlanTimeCardApprovers: hasMany('job-production-plan-time-card-approver', PART),
  jobProductionPlanTrailerClassifications: hasMany('job-production-plan-trailer-classification', PART),

  jobScheduleShifts: hasMany('job-schedule-shift'),
  tenderJobScheduleShifts: hasMany('tender-job-schedule-shift'),
  timeCards: hasMany('time-card', { readOnly: true }),
  laborRequirements: hasMany('labor-requirement'),
  assignedLaborers: hasMany('laborer', { readOnly: true }),
  equipmentRequirements: hasMany('equipment-requirement'),
  lineupJobProductionPlans: hasMany('lineup-job-production-plan'),
  incidents: hasMany('incident'),
  productionIncidents: hasMany('production-incident', { readOnly: true }),
  materialTransactions: hasMany('material-transaction'),
  costCodes: hasMany('cost-code', { readOnly: true }),
  trailerClassifications: hasMany('trailer-classification', { readOnly: true }),
};
