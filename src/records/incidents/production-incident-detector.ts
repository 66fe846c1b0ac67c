import { belongsTo, list } from '@core/store/fields';
import { record } from '@data/records/record';

export interface DetectedIncident {
  start_at: string;
  /** Empty while it goes on. */
  end_at: string | null;
  /** Lost minutes are negative. */
  impact_minutes: number;
}

/** Saving it has the server look for gaps in a plan's production. */
export class ProductionIncidentDetector extends record(
  'production-incident-detector',
  {
    incidents: list<DetectedIncident>({ readOnly: true }),
    jobProductionPlan: belongsTo('job-production-plan'),
  },
  { isInquiry: true },
) {}
