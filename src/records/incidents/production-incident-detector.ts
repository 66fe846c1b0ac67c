import { belongsTo, list } from '@core/store/fields';
import { record } from '@data/records/record';

export interface DetectedIncident {
  start_at: string;
  /** Null while the incident lasts. */
  end_at: string | null;
  /** Negative if minutes were lost. */
  impact_minutes: number;
}

/** Saving one asks the server to look for gaps in a plan's production. */
export class ProductionIncidentDetector extends record(
  'production-incident-detector',
  {
    incidents: list<DetectedIncident>({ readOnly: true }),
    jobProductionPlan: belongsTo('job-production-plan'),
  },
  { isInquiry: true },
) {}
