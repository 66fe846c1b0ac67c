import { belongsTo, json } from '@core/store/fields';
import { record } from '@data/records/record';

interface MovementSegment {
  start_at: string;
  end_at: string;
  is_driving: boolean;
}

interface Stay {
  shift_id: number;
  start_at: string;
}

interface Cycle extends Stay {
  material_transaction_ids: readonly number[];
  job_site_minutes: number;
  driving_minutes: number;
}

/** The server's summary of how a plan's drivers moved. */
export class DriverMovementObservation extends record('driver-movement-observation', {
  segmentMovementFragments: json<readonly { segments: readonly MovementSegment[] }[]>(),
  cyclesByMaterialSite: json<Record<string, readonly Cycle[]>>(),
  drivingMinutes: json,
  jobSiteMinutes: json<readonly Stay[]>(),
  materialSiteMinutes: json<Record<string, readonly Stay[]>>(),
  plan: belongsTo('job-production-plan'),
}) {}
