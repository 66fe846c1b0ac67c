import { belongsTo, json, list } from '@core/store/fields';
import { record } from '@data/records/record';
import type { MovementSegment } from './job-production-plan-driver-movement';

/** A stretch of a shift's route that the phone recorded without a gap. */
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
  /** The last one closes the cycle. */
  readonly material_transaction_ids: readonly (number | string)[];
}

/** The server's breakdown of a plan's truck cycles. The maps are by material site id. */
export class DriverMovementObservation extends record('driver-movement-observation', {
  jobSiteMinutes: list<SiteStay>(),
  materialSiteMinutes: json<Record<string, readonly SiteStay[]>>(),
  cyclesByMaterialSite: json<Record<string, readonly ObservedCycle[]>>(),
  drivingMinutes: json,
  segmentMovementFragments: json<readonly ObservedFragment[]>(),
  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'driverMovementObservation' }),
  /** The same plan, under the name by which lists of observations filter and include it. */
  plan: belongsTo('job-production-plan'),
}) {}
