import { errorObjectsOf, ServerError } from '@core/errors/server-error';
import type { Flow } from '@core/tasks/run';
import { all, allSettled } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import type { BaseModel } from '@data/records/base-model';
import type { Plan } from '@features/plan-editing/editor/plan-editor';
import { liveShiftsOf, PlanShifts } from '@features/shifts/plan-shifts/plan-shifts';
import { countOf } from '@lib/text/pluralize';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Confirm } from '@ui/overlays/confirm';

const TRUCKING_DETAILS = [
  'jobProductionPlanSegments',
  'jobProductionPlanAlarms',
  'jobProductionPlanServiceTypeUnitOfMeasures',
  'jobProductionPlanTrailerClassifications',
] as const;

/** Trucking goes off only once its details are gone, and the user is asked for as long as any are left. */
export function* setRequiresTrucking(plan: Plan, requiresTrucking: boolean): Flow {
  if (!requiresTrucking && (yield* hasShifts(plan))) return;

  while (!requiresTrucking) {
    const details = (yield* all(TRUCKING_DETAILS.map((name) => plan.load(name)))).flat();
    if (details.length === 0) break;

    const isConfirmed = yield* plan.use(Confirm).ask({
      title: 'Turn trucking off?',
      message: "This deletes the plan's segments, alarms, service types and trailer classifications.",
      confirmLabel: 'Delete Trucking Details',
      isDestructive: true,
    });
    if (!isConfirmed) return;

    yield* removeAll(details, plan.use(FlashMessages));
  }

  yield* saveValues(plan, { requiresTrucking });
}

/** Its trucks would still come, while nothing on the plan showed them any more. */
function* hasShifts(plan: Plan): Flow<boolean> {
  yield* plan.use(PlanShifts).fetchJobScheduleShiftsTask.perform(plan);

  const { length } = liveShiftsOf(plan);
  if (length > 0)
    plan
      .use(FlashMessages)
      .warning(`The plan still has ${countOf(length, 'shift')}. Cancel them before you turn trucking off.`);
  return length > 0;
}

function* removeAll(details: readonly BaseModel[], flashMessages: FlashMessages): Flow {
  const outcomes = yield* allSettled(details.map((detail) => detail.destroyRecord()));

  const warnings = outcomes.flatMap((outcome) =>
    outcome.state === 'failed' ? warningsOf(outcome.error) : [],
  );
  for (const warning of new Set(warnings)) flashMessages.warning(warning);
}

function warningsOf(failure: unknown): string[] {
  return failure instanceof ServerError
    ? errorObjectsOf(failure).map(({ detail }) => detail)
    : ['An error occurred while deleting trucking details.'];
}
