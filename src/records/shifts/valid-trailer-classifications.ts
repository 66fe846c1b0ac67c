import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import type { AsyncRule, Verdict } from '@core/validation/rule';
import { validates } from '@core/validation/validates';
import { FindAndLoadMissing } from '@data/caches/find-and-load-missing';

/**
 * Returns the trailer classes that a shift accepts: the offered class and its equivalents, or else all classes of the job. Set
 * `reloads` before the user chooses a trailer, because the planner may just have added its class.
 */
export function* validTrailerClassifications(
  shift: RecordOf<'tender-job-schedule-shift'>,
  { reloads = false } = {},
): Flow<readonly RecordOf<'trailer-classification'>[]> {
  const tendered = yield* shift.load('lineupTrailerClassification');
  const plannedShift = yield* shift.load('jobScheduleShift');
  const job = plannedShift && (yield* plannedShift.load('job'));
  if (job && reloads)
    yield* job.loadLatest(tendered ? 'jobProductionPlanTrailerClassifications' : 'trailerClassifications');
  if (!tendered) return job ? yield* job.load('trailerClassifications') : [];

  const planned = job ? yield* job.load('jobProductionPlanTrailerClassifications') : [];
  const equivalentIds = planned
    .flatMap((entry) => entry.trailerClassificationEquivalentIds)
    .filter((id) => id !== tendered.id);

  return [tendered, ...(yield* shift.use(FindAndLoadMissing).all('trailer-classification', equivalentIds))];
}

export function trailerMatchesTenderedClassification(
  shift: RecordOf<'tender-job-schedule-shift'>,
): AsyncRule {
  return validates.async({ dependsOn: shift.trailerId }, function* (): Flow<Verdict> {
    const trailer = yield* shift.load('trailer');
    if (!trailer) return true;

    const valid = yield* validTrailerClassifications(shift);
    const [classificationId] = trailer.idsOf('trailerClassification');

    // If the list is empty, any trailer is accepted.
    return (
      valid.length === 0 ||
      valid.some(({ id }) => id === classificationId) ||
      'trailer must be of the tendered trailer classification or its equivalent'
    );
  });
}
