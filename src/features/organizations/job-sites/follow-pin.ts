import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { settled } from '@core/tasks/waits';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { toTheEnd } from '@data/persistence/to-the-end';
import { isAtSite } from '@features/plans/machine-moves/movement-locations';
import { redirectMachineMoves } from '@features/plans/machine-moves/redirect-machine-moves';
import { countOf } from '@lib/text/pluralize';
import { FlashMessages } from '@platform/flash/flash-messages';
import { type AddressedSite, latLngOfSite, pointOfSite } from '@platform/maps/geometry';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import type { JobSite } from '@records/jobs/job-site';
import { forgetRoutes, leadsToJobSite } from '@records/plans/driving-minutes';
import { OPEN_STATUSES } from '@records/plans/status/plan-statuses';
import { zoneOf } from '@records/zones/zone-of';

type Plan = RecordOf<'job-production-plan'>;

const INCLUDE = [
  'job-site',
  'job-production-plan-segments.job-production-plan-location',
  'equipment-requirements.inbound-movement-requirement',
  'equipment-requirements.outbound-movement-requirement',
];

/**
 * Call after a job site was moved on the map. Offers new routes for its coming plans, because theirs still lead to the former pin.
 * Lowboys will bring the machines to the new one.
 */
export function* followPin(site: JobSite, former: AddressedSite): Flow {
  const loading = site.use(QueryAll).perform('job-production-plan', {
    filter: {
      'job-site': site.id,
      'start-on-min': site.use(DateTimeFormatter).today(zoneOf(site)),
      status: OPEN_STATUSES.text,
    },
    include: INCLUDE,
    only: ({ jobSiteId }) => jobSiteId === site.id,
  });
  const comingPlans = yield* orIfFailed(loading, []);
  offerUpdate(
    site,
    comingPlans.filter(
      (plan) => !!plan.drivingMinutesPerCycle || plan.jobProductionPlanSegments.some(leadsToJobSite),
    ),
  );

  if (!latLngOfSite(former) || !latLngOfSite(site) || isAtSite(pointOfSite(former), site)) return;
  const withMoves = comingPlans.filter((plan) =>
    plan.equipmentRequirements.some(
      (need) => need.inboundMovementRequirement ?? need.outboundMovementRequirement,
    ),
  );
  // The form does not wait for this, because each plan needs requests of its own.
  const redirectTask = task({ app: site.app }, () =>
    toTheEnd(site, function* () {
      for (const plan of withMoves) yield* redirectMachineMoves(plan, { id: site.id, ...former }, site);
    }),
  );
  redirectTask.start();
}

function offerUpdate(site: JobSite, outdated: readonly Plan[]): void {
  if (outdated.length === 0) return;

  const updateTask = task({ app: site.app }, function* (): Flow {
    const failed = Array<Plan>();
    for (const plan of outdated) {
      const { state } = yield* settled(spawn(plan, () => updateRoutes(plan)));
      if (state !== 'succeeded') failed.push(plan);
    }
    offerUpdate(site, failed);
  });
  site
    .use(FlashMessages)
    .warning(
      `The routes and driving minutes of ${countOf(outdated.length, 'coming plan')} still lead to where the pin was.`,
      { sticky: true, btnText: 'Update', action: () => updateTask.start() },
    );
}

function* updateRoutes(plan: Plan): Flow {
  yield* forgetRoutes(plan);

  const minutes = yield* orIfFailed(plan.getEstimatedDrivingMinutesPerCycleTask.perform(), null);
  if (minutes !== null && minutes !== plan.drivingMinutesPerCycle)
    yield* plan.updateDrivingMinutesTask.perform(minutes);
}
