import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';

type Site = RecordOf<'job-site' | 'material-site'>;

/**
 * Returns the sites from which the user can choose one end of a trip: the job site of its shift, or the plants. `origin.type` is the
 * kind of site that the user has chosen for that end. Without one, there is nothing to choose from yet.
 */
export function* sitesForTrip(trip: RecordOf<'trip'>, end: 'origin' | 'destination'): Flow<readonly Site[]> {
  const type = end === 'origin' ? trip.originType : trip.destinationType;
  const shift = yield* trip.load('tenderJobScheduleShift');
  const plannedShift = shift && (yield* shift.load('jobScheduleShift'));
  if (!type || !plannedShift) return [];

  const [job, jobSite] = yield* all([plannedShift.load('job'), plannedShift.load('jobSite')]);
  if (type === 'job-site' && jobSite) return [jobSite];

  return job ? yield* job.load('materialSites') : [];
}
