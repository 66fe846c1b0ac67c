import { queryParam, Screen } from '@core/router/screen';

const TEXT = { type: 'string', replace: true } as const;

export class ManagementScreen extends Screen {
  @queryParam({ as: 'date', type: 'string' }) accessor selectedDate: string | null = null;
  @queryParam({ as: 'assignment-status', replace: true }) accessor isAssignmentStatusCardExpanded = false;
  @queryParam({ as: 'offered-tenders', replace: true }) accessor isOfferedTendersCardExpanded = false;
  @queryParam({ as: 'show-stats', replace: true }) accessor isShowingDriverStats = false;
  @queryParam({ as: 'isHidingAssigned', replace: true }) accessor isHidingAssigned = false;

  /** The panel beside the shifts. */
  @queryParam(TEXT) accessor perspective: string | null = null;

  @queryParam({ ...TEXT, as: 'startSite' }) accessor startSite: string | null = null;
  @queryParam({ ...TEXT, as: 'materialType' }) accessor materialType: string | null = null;
  @queryParam({ ...TEXT, as: 'trailerClassification' }) accessor trailerClassification: string | null = null;
}
