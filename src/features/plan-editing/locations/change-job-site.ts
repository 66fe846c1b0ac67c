import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { settled } from '@core/tasks/waits';
import { orIfFailed } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { equipmentOf, WITH_EQUIPMENT } from '@features/plan-crew/staging/equipment-of-plan';
import type { Plan } from '@features/plans/editor/plan-editor';
import { redirectMachineMoves } from '@features/plans/machine-moves/redirect-machine-moves';
import { loadShiftsOfPlan } from '@features/plans/summary/shifts-of-plan';
import { isBefore } from '@lib/dates/compare-dates';
import { formatDayOfJob } from '@lib/labels/job-labels';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { forgetRoutes } from '@records/plans/driving-minutes';
import { warnAboutPlan } from '@records/plans/warn-about-plan';
import { acceptanceNote } from '@records/shifts/acceptance-note';
import { releaseNote } from '@records/shifts/release-note';
import { followUp } from '@ui/forms/follow-up';

type Site = NonNullable<Plan['startSite']>;
type Shift = RecordOf<'job-schedule-shift'>;

/** Includes what `tellOfNewStart` reads of a shift. */
export const WITH_START = { include: 'job,start-site,accepted-trucker,material-purchase-order-releases' };

/**
 * Gives the plan another job site. Shifts that start at the job site follow. Fails only if the server refuses the plan itself.
 */
export function* changeJobSite(plan: Plan, jobSiteId: string): Flow {
  const progress = plan
    .use(FlashMessages)
    .add({ type: 'active', sticky: true, message: 'Adjusting shift start sites…' });

  try {
    const jobSite = yield* plan.use(Store).find('job-site', jobSiteId);
    const former = yield* orIfFailed(plan.load('jobSite'), null);
    const startsAtJobSite = (yield* plan.load('startSite'))?.isA('job-site');

    yield* saveValues(plan, { jobSite, ...(startsAtJobSite && { startSite: jobSite }) }, WITH_EQUIPMENT);
    if (former) tellOfStaging(plan);
    yield* followUp(plan, () => forgetRoutes(plan));
    plan.offerDrivingMinutesTask.start();

    const shifts = (yield* loadTrucks(plan)).filter((shift) => shift.startSiteType === 'JobSite');
    const count = yield* moveShifts(plan, shifts, jobSite);
    yield* redirectMachineMoves(plan, former, jobSite);
    if (count > 0) plan.use(FlashMessages).success('Done');
  } finally {
    progress.exitMessage();
  }
}

/** Somebody has chosen these places on the map, near the former job site. Lowboys would still bring the machines there. */
function tellOfStaging(plan: Plan): void {
  const places = [
    plan.explicitCrewRequirementInboundLatitude,
    plan.explicitCrewRequirementOutboundLatitude,
    ...equipmentOf(plan).flatMap((each) => [each.explicitInboundLatitude, each.explicitOutboundLatitude]),
  ];

  if (plan.isManagingCrewRequirements && places.some(Boolean))
    warnAboutPlan(
      plan,
      'The staging locations are still those for the former job site. Check them under Crew and Equipment.',
    );
}

/** Changes where the plan's trucks start. The trucks that would have started at the former site follow. */
export function* changeStartSite(plan: Plan, startSite: Plan['startSite']): Flow {
  const former = yield* plan.load('startSite');

  yield* saveValues(plan, { startSite });
  if (former && startSite) yield* sendTrucks(plan, former, startSite);
}

/**
 * Sends the trucks that are to start at the former site to the new one. Trucks that have begun keep the former site, because
 * rates may go by it. The notice also counts the trucks that started at the new site before, because a change back would move
 * these, too.
 */
export function* sendTrucks(plan: Plan, former: Pick<Site, 'id' | 'modelName'>, startSite: Site): Flow {
  const shifts = yield* loadTrucks(plan);
  const atFormer = shifts.filter(startsAt(former));
  const coming = atFormer.filter(isStillToBegin(plan));
  const begunCount = atFormer.length - coming.length;
  const thereCount = shifts.filter(startsAt(startSite)).length;
  const count = yield* moveShifts(plan, coming, startSite);

  const notice = joinPresent([
    count > 0 && `The start site of ${countOf(count, 'shift')} is now ${startSite.name ?? 'the new one'}.`,
    count > 0 && thereCount > 0 && `Already starting there: ${countOf(thereCount, 'shift')}.`,
    begunCount > 0 && `Already begun, so left at the former site: ${countOf(begunCount, 'shift')}.`,
  ]);
  if (notice) plan.use(FlashMessages)[count > 0 ? 'success' : 'warning'](notice);
}

/**
 * Call when a site leaves the plan and no other replaces it. Its trucks still start there, because the next material often
 * comes from the same plant. The notice says how many, and stays until the user closes it.
 */
export function* tellOfTrucksAt(
  plan: Plan,
  site: Pick<Site, 'id' | 'modelName' | 'name'>,
  isPlansStart: boolean,
): Flow {
  const trucks = yield* describeTrucksAt(plan, site);
  const notice = joinPresent([isPlansStart && 'The plan starts at its job site now.', trucks]);
  if (notice) plan.use(FlashMessages).warning(notice, { label: formatDayOfJob(plan), sticky: !!trucks });
}

/**
 * Call after the plan's segments have got another material or start. Unless somebody has chosen the plan's start site, the server
 * takes it from the segments. The trucks that were ordered do not follow, so the user reads how many still go to the former one.
 */
export function* tellOfMovedStart(plan: Plan, former: Plan['startSite']): Flow {
  const startSite = yield* orIfFailed(plan.reloadRelationship('startSite'), former);
  const trucks = former && startSite !== former && (yield* describeTrucksAt(plan, former));
  if (trucks) warnAboutPlan(plan, `The plan starts at ${startSite?.name ?? 'another site'} now. ${trucks}`);
}

/** Returns "Still starting at North Plant: 3 shifts.", or "" if no truck is still to begin there. */
function* describeTrucksAt(plan: Plan, site: Pick<Site, 'id' | 'modelName' | 'name'>): Flow<string> {
  const { length } = (yield* loadTrucks(plan)).filter(startsAt(site)).filter(isStillToBegin(plan));

  return length > 0
    ? `Still starting at ${site.name ?? 'the former plant'}: ${countOf(length, 'shift')}.`
    : '';
}

const startsAt =
  ({ id, modelName }: Pick<Site, 'id' | 'modelName'>) =>
  (shift: Shift): boolean =>
    shift.startSiteId === id && shift.startSiteModelName === modelName;

/** Tells which shifts have not begun yet. A template has no day, so none of its shifts has. */
function isStillToBegin(plan: Plan): (shift: Shift) => boolean {
  const now = plan.use(Clock).now();

  return ({ startAt }) => plan.isTemplateOnly || !isBefore(startAt, now);
}

function* loadTrucks(plan: Plan): Flow<Shift[]> {
  const loading = yield* settled(loadShiftsOfPlan(plan.app, 'job-schedule-shift', plan.id, WITH_START));
  if (loading.state === 'succeeded') return loading.value.filter((shift) => !shift.cancelledAt);

  plan.use(FlashMessages).error('The shifts could not be loaded, so their start sites were not changed.');
  return [];
}

/** Returns how many have moved. If some were refused, the user reads how many, and this returns 0. */
function* moveShifts(plan: Plan, shifts: readonly Shift[], startSite: Site): Flow<number> {
  const moved = Array<Shift>();
  for (const shift of shifts) if (yield* trySave(shift, { startSite })) moved.push(shift);

  tellOfNewStart(plan, moved);

  const refusedCount = shifts.length - moved.length;
  if (refusedCount === 0) return shifts.length;

  plan.use(FlashMessages).error(`${countOf(refusedCount, 'shift')} kept the old start site.`);
  return 0;
}

/** Names the truckers who have accepted these shifts, because they would still send their trucks to the former site. */
export function tellOfNewStart(plan: Plan, moved: readonly Shift[]): void {
  const now = plan.use(Clock).now();
  const coming = moved.filter(({ endAt }) => !isBefore(endAt, now));
  const note = acceptanceNote(coming);
  if (!note) return;

  // If trucks now start at another job site, they still load at the same plant.
  const atPlant = coming.filter(({ startSiteModelName }) => startSiteModelName === 'material-site');
  warnAboutPlan(plan, joinPresent([note, 'Tell them where their trucks start now.', releaseNote(atPlant)]));
}
