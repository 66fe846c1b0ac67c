import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { settled } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { Plan } from '@features/plan-editing/editor/plan-editor';
import { loadShiftsOfPlan } from '@features/plans/summary/shifts-of-plan';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { followUp } from '@ui/forms/follow-up';

/** Moves the plan, and with it the shifts that start at the job site. Fails only when the plan itself is refused. */
export function* changeJobSite(plan: Plan, jobSiteId: string): Flow {
  const progress = plan
    .use(FlashMessages)
    .add({ type: 'active', sticky: true, message: 'Adjusting shift start sites…' });

  try {
    const jobSite = yield* plan.use(Store).find('job-site', jobSiteId);
    const startsAtJobSite = (yield* plan.load('startSite'))?.isA('job-site');

    yield* saveValues(plan, { jobSite, ...(startsAtJobSite && { startSite: jobSite }) });
    yield* followUp(plan, () => forgetRoutes(plan));
    yield* offerDrivingMinutes(plan);
    yield* moveShifts(plan, jobSite);
  } finally {
    progress.exitMessage();
  }
}

/** Drivers are shown the routes that were picked for the segments, and these led to the former site. */
function* forgetRoutes(plan: Plan): Flow {
  const segments = yield* plan.load('jobProductionPlanSegments');
  const misled = segments.filter(
    (segment) => compact(segment.selectedGoogleRoute).length > 0 && !segment.jobProductionPlanLocationId,
  );

  if (misled.length > 0) yield* trySave(misled, { selectedGoogleRoute: null });
}

function* offerDrivingMinutes(plan: Plan): Flow {
  const current = plan.drivingMinutesPerCycle;

  // Without a route there is simply nothing to offer.
  const outcome = yield* settled(plan.getEstimatedDrivingMinutesPerCycleTask.perform());
  const estimate = outcome.state === 'succeeded' ? outcome.value : null;
  if (estimate === null || estimate === current) return;

  plan.use(FlashMessages).add({
    type: 'warning',
    sticky: true,
    message: `The driving minutes are set at ${current ?? 0}, but calculations after the change are ${estimate}, would you want to update them?`,
    btnText: 'Update',
    action: () => plan.updateDrivingMinutesTask.start(estimate),
  });
}

function* moveShifts(plan: Plan, startSite: RecordOf<'job-site'>): Flow {
  const flashMessages = plan.use(FlashMessages);

  const loading = yield* settled(loadShiftsOfPlan(plan.app, 'job-schedule-shift', plan.id));
  if (loading.state !== 'succeeded') {
    flashMessages.error('The shifts could not be loaded, so their start sites were not changed.');
    return;
  }

  const shifts = loading.value.filter((shift) => !shift.cancelledAt && shift.startSiteType === 'JobSite');
  let refusedCount = 0;

  for (const shift of shifts) {
    if (!(yield* trySave(shift, { startSite }))) refusedCount++;
  }

  if (refusedCount > 0) flashMessages.error(`${countOf(refusedCount, 'shift')} kept the old start site.`);
  else if (shifts.length > 0) flashMessages.success('Done');
}
