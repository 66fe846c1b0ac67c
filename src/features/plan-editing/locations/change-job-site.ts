import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { settled } from '@core/tasks/waits';
import { orIfFailed } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { redirectMachineMoves } from '@features/plan-crew/movements/redirect-machine-moves';
import { acceptanceNote } from '@features/plan-editing/trucking/acceptance-note';
import type { Plan } from '@features/plans/editor/plan-editor';
import { loadShiftsOfPlan } from '@features/plans/summary/shifts-of-plan';
import { isBefore } from '@lib/dates/compare-dates';
import { countOf } from '@lib/text/pluralize';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { forgetRoutes } from '@records/plans/driving-minutes';
import { followUp } from '@ui/forms/follow-up';

type Site = NonNullable<Plan['startSite']>;

/** Moves the plan, and with it the shifts that start at the job site. Fails only when the plan itself is refused. */
export function* changeJobSite(plan: Plan, jobSiteId: string): Flow {
  const progress = plan
    .use(FlashMessages)
    .add({ type: 'active', sticky: true, message: 'Adjusting shift start sites…' });

  try {
    const jobSite = yield* plan.use(Store).find('job-site', jobSiteId);
    const former = yield* orIfFailed(plan.load('jobSite'), null);
    const startsAtJobSite = (yield* plan.load('startSite'))?.isA('job-site');

    yield* saveValues(plan, { jobSite, ...(startsAtJobSite && { startSite: jobSite }) });
    yield* followUp(plan, () => forgetRoutes(plan));
    yield* offerDrivingMinutes(plan);

    const count = yield* moveShifts(plan, jobSite, (shift) => shift.startSiteType === 'JobSite');
    yield* redirectMachineMoves(plan, former, jobSite);
    if (count > 0) plan.use(FlashMessages).success('Done');
  } finally {
    progress.exitMessage();
  }
}

/** Moves the start of the plan's day, and with it that of the trucks that were to begin at the former site. */
export function* changeStartSite(plan: Plan, startSite: Plan['startSite']): Flow {
  const former = yield* plan.load('startSite');

  yield* saveValues(plan, { startSite });
  if (former && startSite) yield* sendTrucks(plan, former, startSite);
}

/** The trucks that were to begin at one site begin at another. Those that have begun did so there, and rates may go by that. */
export function* sendTrucks(plan: Plan, former: Pick<Site, 'id' | 'modelName'>, startSite: Site): Flow {
  const now = plan.use(Clock).now();
  const count = yield* moveShifts(
    plan,
    startSite,
    (shift) =>
      shift.startSiteId === former.id &&
      shift.startSiteModelName === former.modelName &&
      (plan.isTemplate || !isBefore(shift.startAt, now)),
  );
  if (count > 0)
    plan
      .use(FlashMessages)
      .success(`The start site of ${countOf(count, 'shift')} is now ${startSite.name ?? 'the new one'}.`);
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

/** Returns how many have moved, unless some were refused, which it tells. */
function* moveShifts(
  plan: Plan,
  startSite: Site,
  begins: (shift: RecordOf<'job-schedule-shift'>) => boolean,
): Flow<number> {
  const flashMessages = plan.use(FlashMessages);

  const loading = yield* settled(
    loadShiftsOfPlan(plan.app, 'job-schedule-shift', plan.id, { include: 'job,start-site,accepted-trucker' }),
  );
  if (loading.state !== 'succeeded') {
    flashMessages.error('The shifts could not be loaded, so their start sites were not changed.');
    return 0;
  }

  const shifts = loading.value.filter((shift) => !shift.cancelledAt && begins(shift));
  const moved = Array<(typeof shifts)[number]>();

  for (const shift of shifts) {
    if (yield* trySave(shift, { startSite })) moved.push(shift);
  }

  tellOfNewStart(plan, moved);

  const refusedCount = shifts.length - moved.length;
  if (refusedCount === 0) return shifts.length;

  flashMessages.error(`${countOf(refusedCount, 'shift')} kept the old start site.`);
  return 0;
}

/** Whoever has accepted a shift would send the truck to where it was to begin before. */
export function tellOfNewStart(plan: Plan, moved: readonly RecordOf<'job-schedule-shift'>[]): void {
  const now = plan.use(Clock).now();
  const note = acceptanceNote(moved.filter(({ endAt }) => !isBefore(endAt, now)));

  if (note)
    plan.use(FlashMessages).warning(`${note} Tell them where their trucks start now.`, { sticky: true });
}
