import { belongsTo, json, list } from '@core/store/fields';
import { record } from '@data/records/record';
import type { MovementSegment } from './job-production-plan-driver-movement';

/** A part of a shift's route that the phone has recorded without a gap. */
export interface ObservedFragment {
  readonly shift_id: number | string;
  readonly segments: readonly MovementSegment[];
}

export interface SiteStay {
  readonly shift_id: number | string;
  readonly start_at: string;
}

export interface ObservedCycle extends SiteStay {
  readonly job_site_minutes: number;
  readonly driving_minutes: number;
  /** The tickets of the cycle. The last one is the ticket with which the cycle ends. */
  readonly material_transaction_ids: readonly (number | string)[];
}

/**
 * The truck cycles of a plan, as the server has worked them out from the phones' positions. The keys of the maps are ids of
 * material sites.
 */
export class DriverMovementObservation extends record('driver-movement-observation', {
  jobSiteMinutes: list<SiteStay>(),
  materialSiteMinutes: json<Record<string, readonly SiteStay[]>>(),
  cyclesByMaterialSite: json<Record<string, readonly ObservedCycle[]>>(),
  drivingMinutes: json,
  segmentMovementFragments: json<readonly ObservedFragment[]>(),
  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'driverMovementObservation' }),
  /** The same plan. Queries for lists use this name in filters and includes. */
  plan: belongsTo('job-production-plan'),
}) {}
