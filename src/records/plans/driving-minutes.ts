import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all, settled, waitUntil } from '@core/tasks/waits';
import { GoogleMapsService } from '@data/directions/google-maps-service';
import { saveValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import { compact, type Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { pointOfSite } from '@platform/maps/geometry';
import { warnAboutPlan } from './warn-about-plan';

type Plan = RecordOf<'job-production-plan'>;

/**
 * Returns the minutes of a drive from the job site to a material site and back, or null if there is no route. Without `site`,
 * this is the plan's first material site.
 */
export function* estimateDrivingMinutes(
  plan: Plan,
  site?: Maybe<RecordOf<'material-site'>>,
): Flow<number | null> {
  const [link] = yield* plan.load('jobProductionPlanMaterialSites');
  const jobSite = yield* plan.load('jobSite');
  const materialSite = site ?? (link && (yield* link.load('materialSite')));
  if (!jobSite || !materialSite) return null;

  const maps = plan.use(GoogleMapsService);
  const [there, back] = yield* all([
    maps.getDrivingTime(pointOfSite(jobSite), pointOfSite(materialSite)),
    maps.getDrivingTime(pointOfSite(materialSite), pointOfSite(jobSite)),
  ]);

  return there && back ? there + back : null;
}

/**
 * Call after the plan has got another job site or plant. Works out the driving minutes to this plant, or to the plan's first one,
 * and offers them to the user. This ends when the notice closes. If it is cancelled, the notice closes, too.
 */
export function* offerDrivingMinutes(plan: Plan, plant?: RecordOf<'material-site'>): Flow {
  if (plan.requiresTrucking && plan.explicitLoadedMiles)
    warnAboutPlan(
      plan,
      `The loaded miles are still set at ${plan.explicitLoadedMiles}. Check them, because rates may depend on them.`,
    );

  // If there is no route, there is nothing to offer.
  const outcome = yield* settled(spawn(plan, () => estimateDrivingMinutes(plan, plant)));
  const estimate = outcome.state === 'succeeded' ? outcome.value : null;
  if (estimate === null || estimate === plan.drivingMinutesPerCycle) return;

  const messages = plan.use(FlashMessages);
  const offer = messages.add({
    type: 'warning',
    sticky: true,
    label: plan.formattedJobName,
    message: `The driving minutes are set at ${plan.drivingMinutesPerCycle ?? 0}, but calculations after the change are ${estimate}, would you want to update them?`,
    btnText: 'Update',
    action: () => plan.updateDrivingMinutesTask.start(estimate),
  });

  try {
    yield* waitUntil(() => !messages.queue.includes(offer));
  } finally {
    offer.exitMessage();
  }
}

/**
 * Changes a plan's driving minutes, also on segments that have the same value as the plan. A segment with another value keeps it.
 */
export function* updateDrivingMinutes(plan: Plan, drivingMinutesPerCycle: number): Flow {
  const before = plan.drivingMinutesPerCycle;
  const segments = yield* plan.load('jobProductionPlanSegments');
  const followers = segments.filter(
    ({ isNew, drivingMinutesPerCycle: own }) => !isNew && own != null && own === before,
  );

  yield* saveValues(plan, { drivingMinutesPerCycle });
  yield* all(followers.map((segment) => saveValues(segment, { drivingMinutesPerCycle })));
}

/** Deletes the routes that were chosen for the segments, because they lead to the old job site. Drivers would follow them. */
export function* forgetRoutes(plan: Plan): Flow {
  const segments = yield* plan.load('jobProductionPlanSegments', {
    include: 'job-production-plan-location',
  });

  yield* trySave(segments.filter(leadsToJobSite), { selectedGoogleRoute: null });
}

export function leadsToJobSite(segment: RecordOf<'job-production-plan-segment'>): boolean {
  return compact(segment.selectedGoogleRoute).length > 0 && !segment.jobProductionPlanLocationId;
}
