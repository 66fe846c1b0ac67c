import type { RecordOf } from '@core/store/record-types';

export type Incident = RecordOf<'incident'>;

export interface IncidentProps {
  incident: Incident;
}
