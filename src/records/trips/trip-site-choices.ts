import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';

type Site = RecordOf<'job-site' | 'material-site'>;

export interface TripSiteChoices {
  origins: readonly Site[];
  destinations: readonly Site[];
}

/** The sites that a trip of its shift may start and end at. None until the kind of its origin is chosen. */
export function* tripSiteChoices(trip: RecordOf<'trip'>): Flow<TripSiteChoices> {
  const shift = yield* trip.load('tenderJobScheduleShift');
  const plannedShift = shift && (yield* shift.load('jobScheduleShift'));
  if (!plannedShift || !trip.originType) return { origins: [], destinations: [] };

  const [job, jobSite, startSite] = yield* all([
    plannedShift.load('job'),
    plannedShift.load('jobSite'),
    plannedShift.load('startSite'),
  ]);
  const materialSites = job ? yield* job.load('materialSites') : [];
  if (!jobSite) return { origins: materialSites, destinations: materialSites };

  // A shift that starts at the job site hauls away from it.
  const isHaulingAway = startSite === jobSite;

  return {
    origins: isHaulingAway || trip.originType === 'job-site' ? [jobSite] : materialSites,
    destinations: isHaulingAway && trip.destinationType !== 'material-site' ? materialSites : [jobSite],
  };
}
