import type { ShiftScopeCriterion } from '@records/shift-scopes/shift-scope';

interface Criterion {
  label: string;
  unit?: string;
}

export const DAYS_OF_WEEK_LABEL = 'Days of the week';

export const SCOPE_CRITERIA: Record<ShiftScopeCriterion, Criterion> = {
  minuteMin: { label: 'Earliest time of day' },
  minuteMax: { label: 'Latest time of day' },
  tenderOfferLeadTimeMinutesMin: { label: 'Least notice', unit: 'min' },
  tenderOfferLeadTimeMinutesMax: { label: 'Most notice', unit: 'min' },
  loadedMilesMin: { label: 'Shortest loaded distance', unit: 'mi' },
  loadedMilesMax: { label: 'Longest loaded distance', unit: 'mi' },
  loadedMinutesMin: { label: 'Shortest loaded time', unit: 'min' },
  loadedMinutesMax: { label: 'Longest loaded time', unit: 'min' },
  isFirstInDriverDay: { label: 'First shift of the driver day' },
  isLastInDriverDay: { label: 'Last shift of the driver day' },
  isDefaultContractor: { label: 'Default contractor' },
  jobNumber: { label: 'Job number' },
  notJobNumber: { label: 'Except job number' },
  phaseName: { label: 'Phase' },
  startAtMin: { label: 'Earliest start' },
  startAtMax: { label: 'Latest start' },
  startSiteAddress: { label: 'Start site' },
  startSiteAddressProximityMiles: { label: 'Start site within', unit: 'mi' },
  startSiteAddressNonProximityMiles: { label: 'Start site beyond', unit: 'mi' },
  jobSiteAddress: { label: 'Job site' },
  jobSiteAddressProximityMiles: { label: 'Job site within', unit: 'mi' },
  trailerClassifications: { label: 'Trailer classifications' },
};
