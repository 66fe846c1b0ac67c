import { refusal, ServerError } from '@core/errors/server-error';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { StatusChangePlan } from '@features/plans/summary/records/status-change-plan';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { PlanActionVerb } from '@records/plans/status/plan-transitions';
import { MovementSettings } from './movement-settings';

export type Trip = RecordOf<'equipment-movement-trip'>;
export type Plan = RecordOf<'job-production-plan'>;

const MATERIAL_NAME = 'Equipment';
/** How long the server takes to process a submitted plan. */
const SUBMISSION_PAUSE_MS = 3000;

const SHIFT = 'job-schedule-shifts';
const PLAN_INCLUDES = [
  'customer',
  'lineup-job-production-plans',
  'lineup-job-production-plans.lineup',
  SHIFT,
  ...[
    'job',
    'job-site',
    'accepted-trucker',
    'customer',
    'broker',
    'start-site',
    'trailer-classification',
    'time-card',
    'ready-to-work',
    'accepted-driver',
    'accepted-trailer',
    'project-labor-classification',
    'lineup-job-schedule-shift',
    'lineup-job-schedule-shift.trucker',
    'lineup-job-schedule-shift.driver',
  ].map((part) => `${SHIFT}.${part}`),
  'job-production-plan-trailer-classifications',
  'job-production-plan-trailer-classifications.trailer-classification',
];

/** Makes and approves the plan that hauls the trip, and returns it. After a refusal, the next try goes on from there. */
export function* dispatchAndApprove(trip: Trip): Flow<Plan> {
  const plan = yield* dispatchTrip(trip);

  yield* saveValues(plan, {
    explicitRequiresBusinessUnit: false,
    explicitRequiresCertifiedWeigher: false,
    explicitRequiresProject: false,
  });

  yield* takeStep(plan, 'submit', 'job-production-plan-submission');
  yield* sleep(SUBMISSION_PAUSE_MS);
  yield* takeStep(plan, 'approve', 'job-production-plan-approval');

  const [reloaded = plan] = yield* trip
    .use(Store)
    .query('job-production-plan', { filter: { id: plan.id }, include: PLAN_INCLUDES });
  if (reloaded.status !== 'approved') throw notApproved(reloaded);

  return reloaded;
}

/** Returns the plan that hauls the trip. If there is none, this links the trip to one, which the server then creates. */
function* dispatchTrip(trip: Trip): Flow<Plan> {
  // Reloads the trip, because a colleague may have dispatched it. A second link would make a second plan.
  if (!trip.jobProductionPlan)
    yield* trip.reload({ include: 'job-production-plan,job-production-plan.customer' });
  const plan = trip.jobProductionPlan ?? (yield* linkPlan(trip));
  const [project, ...others] = trip.equipmentMovementTripProjects;
  if (project && others.length === 0) yield* bookOnProject(plan, project);

  return plan;
}

function* linkPlan(trip: Trip): Flow<Plan> {
  const link = yield* saveValues(
    trip.use(Store).create('equipment-movement-trip-job-production-plan'),
    { equipmentMovementTrip: trip },
    {
      include: [
        'job-production-plan',
        'job-production-plan.customer',
        'equipment-movement-trip',
        'equipment-movement-trip.stops',
        'equipment-movement-trip.job-production-plan',
      ],
      meta: { job_production_plan: 'current_user_actions,-default' },
    },
  );
  if (!link.jobProductionPlan) throw refusal('The server made no plan for this trip.');

  return link.jobProductionPlan;
}

/** Books the trip on its project. If the server refuses, this only warns, because the trip can be hauled without a project. */
function* bookOnProject(plan: Plan, project: RecordOf<'project'>): Flow {
  const warn = (message: string) => plan.use(FlashMessages).warning(message, { sticky: true });

  if (plan.use(MovementSettings).isOn('autoCreateProjectEquipmentMaterialType')) {
    try {
      yield* allowEquipmentOn(project);
    } catch (failure) {
      if (!(failure instanceof ServerError)) throw failure;
      warn(`Error: ${failure.message}`);
    }
  }

  try {
    yield* saveValues(plan, { project });
  } catch (failure) {
    if (!(failure instanceof ServerError)) throw failure;
    warn(`Could not save project for job production plan ${plan.id}`);
  }
}

function* allowEquipmentOn(project: RecordOf<'project'>): Flow {
  const store = project.use(Store);
  const allowed = yield* project.load('projectMaterialTypes');
  for (const each of allowed) yield* each.load('materialType');
  if (allowed.some(({ materialType }) => materialType?.name === MATERIAL_NAME)) return;

  const [materialType] = yield* project.use(QueryAll).perform('material-type', {
    filter: { name: MATERIAL_NAME },
    only: ({ name }) => name === MATERIAL_NAME,
  });
  if (!materialType) throw refusal('Could not find equipment material type');

  try {
    yield* saveValues(store.create('project-material-type'), {
      projectId: project.id,
      materialTypeId: materialType.id,
    });
  } catch (failure) {
    if (!(failure instanceof ServerError)) throw failure;
    throw refusal(`Could not save equipment material type for project ${project.id}`);
  }
}

/** Loads the changes of status that this user may make now. */
export function fetchCurrentUserActions(store: Store, planId: string) {
  return store.find('job-production-plan.status-change.job-production-plan', planId, StatusChangePlan.query);
}

function* takeStep(
  plan: Plan,
  verb: PlanActionVerb,
  action: 'job-production-plan-submission' | 'job-production-plan-approval',
): Flow {
  const store = plan.use(Store);
  const { currentUserActions } = yield* fetchCurrentUserActions(store, plan.id);
  const { is_permitted: isPermitted, is_transition_valid: isValid } = currentUserActions[verb] ?? {};

  if (isPermitted && isValid !== false)
    yield* saveValues(store.create(action), { jobProductionPlanId: plan.id });
}

const REQUIREMENTS = [
  ['explicitRequiresBusinessUnit', 'businessUnitId', 'business unit is missing'],
  ['explicitRequiresCertifiedWeigher', 'certifiedWeigherId', 'certified weigher is missing'],
  ['explicitRequiresProject', 'projectId', 'project is missing'],
] as const;

function notApproved(plan: Plan): ServerError {
  const missing = REQUIREMENTS.flatMap(([flag, id, message]) => (plan[flag] && !plan[id] ? message : []));
  const reasons = missing.length > 0 ? ` (${missing.join(',')})` : '';

  return refusal(`Job production plan ${plan.id} has not been approved${reasons}`);
}
