import { boolean, dateTime, day, json, list, number, string } from '@core/store/fields';
import { eachKey } from '@core/store/merges';
import type { Zone } from '@lib/dates/zone';
import type { Contact } from '@records/jobs/contact';
import type { PlanStatus } from './status/plan-statuses';

const FROM_SERVER = { readOnly: true };

/** How many decimals the proximities of a plan's sites have. Two are about 50 feet. */
export const PROXIMITY_MILES_PRECISION = 2;

export const planAttributes = {
  /** To change this, save a status action. */
  status: string<PlanStatus>({ default: 'editing', readOnly: true }),
  jobName: string,
  jobNumber: string,
  /** The job numbers on the plan's tickets, separated by commas. */
  rawJobNumber: string,
  externalJobNumber: string,
  notes: string,
  dispatchInstructions: string,
  referenceData: json<Record<string, string>>({ merge: eachKey }),
  explicitColorHex: string,
  colorHex: string(FROM_SERVER),
  hasColorHex: boolean(FROM_SERVER),
  contacts: list<Contact>(FROM_SERVER),

  isTemplate: boolean({ default: false }),
  templateName: string,
  templateStartOnMin: day,
  templateStartOnMax: day,

  // These are the day and time at which the trucks start at the material site. Times are "HH:mm".
  startOn: day,
  startTime: string,
  startTimeOffsetMins: number,
  endTime: string,
  explicitJobSiteStartOn: day,
  explicitJobSiteStartTime: string,
  timeZoneId: string<Zone>(),
  goodEnoughTimeZoneId: string<Zone>(FROM_SERVER),
  startAt: dateTime(FROM_SERVER),
  jobSiteStartAt: dateTime(FROM_SERVER),
  calculatedMaterialSiteStartAt: dateTime(FROM_SERVER),
  savedEndAt: dateTime({ key: 'end-at', readOnly: true }),
  spanHours: number(FROM_SERVER),
  isLive: boolean(FROM_SERVER),
  isScheduleLocked: boolean,
  isOnHold: boolean,
  onHoldComment: string,

  goalHours: number,
  goalQuantity: number,
  drivingMinutesPerCycle: number,
  materialSiteMinutesPerCycle: number,
  tonsPerCycle: number,
  productionMinutesPerTruck: number,
  parallelProductionCount: number({ default: 1 }),
  plannedNonProductionTruckCount: number({ default: 0 }),
  costPerTruckHour: number,
  costPerCrewHour: number,
  observedPossibleCycleMinutes: number,
  lockObservedPossibleCycleMinutes: boolean,
  plannedTons: number(FROM_SERVER),
  isAnySegmentValidForAreaMeasurements: boolean(FROM_SERVER),
  materialTypeUltimateParentQualifiedNames: string(FROM_SERVER),

  requiresTrucking: boolean({ default: true }),
  requiresMaterials: boolean({ default: true }),
  isOnlyForEquipmentMovement: boolean,
  startSiteType: string,
  calculatedMiles: number(FROM_SERVER),
  explicitLoadedMiles: number,
  explicitJobSiteProximityMiles: number,
  explicitMaterialSiteProximityMiles: number,
  explicitNotifyDriverWhenGpsNotAvailable: json<boolean>({ default: null }),
  showLoadoutPositionToDrivers: boolean,
  areAnyShiftsFlexible: boolean(FROM_SERVER),
  brokerShiftCount: number(FROM_SERVER),

  isManagingCrewRequirements: boolean,
  isNotifyingCrew: boolean,
  isCurrentUserNotifiable: boolean(FROM_SERVER),
  isExpectingSafetyMeeting: boolean,
  hasSafetyMeeting: boolean(FROM_SERVER),
  defaultCrewRequirementStartAtOffsetMinutes: number,
  explicitCrewRequirementInboundLatitude: string({ sentWith: 'inbound' }),
  explicitCrewRequirementInboundLongitude: string({ sentWith: 'inbound' }),
  explicitCrewRequirementOutboundLatitude: string({ sentWith: 'outbound' }),
  explicitCrewRequirementOutboundLongitude: string({ sentWith: 'outbound' }),

  isPrevailingWage: boolean,
  isValidatingProjectCostCodes: boolean,
  planEstimatesCostCodesVia: string<'segments' | 'material_transactions'>(),
  areShiftsExpectingTimeCards: boolean,
  isExpectingDriverFieldApprovalTimeCard: boolean,
  defaultTimeCardApprovalProcess: string,
  enableImplicitTimeCardApproval: json<boolean>({ default: null }),
  explicitRequiresBusinessUnit: boolean,
  explicitRequiresCertifiedWeigher: boolean,
  explicitRequiresProject: boolean,

  defaultMaterialTransactionTonsMax: number,
  isDriverExpectingMaterialTransactionInspection: boolean,
  defaultTransactionAtMin: dateTime(FROM_SERVER),
  defaultTransactionAtMax: dateTime(FROM_SERVER),
  firstTransactionAt: dateTime(FROM_SERVER),
  lastTransactionAt: dateTime(FROM_SERVER),
  /** The tons that were delivered so far. */
  tons: number(FROM_SERVER),
  tonsAvg: number(FROM_SERVER),
  matchedTons: number(FROM_SERVER),
  checksumDifference: number(FROM_SERVER),
  cycleMinsAvg: number(FROM_SERVER),
  materialSiteWaitingMinutesMean: number(FROM_SERVER),
  jobSiteWaitingMinutesMean: number(FROM_SERVER),

  createdAt: dateTime(FROM_SERVER),
  updatedAt: dateTime(FROM_SERVER),
  /** When the server calculated the plan's meta values, or else when the client received them. */
  cachedAt: dateTime(FROM_SERVER),
};
