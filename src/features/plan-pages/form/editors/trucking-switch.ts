import { errorObjectsOf, ServerError } from '@core/errors/server-error';
import type { Flow } from '@core/tasks/run';
import { all, allSettled } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import type { BaseModel } from '@data/records/base-model';
import type { Plan } from '@features/plans/editor/plan-editor';
import { expectNoTimeCards } from '@features/shifts/cancelling/shift-canceller';
import { liveShiftsOf, PlanShifts, withHolders } from '@features/shifts/plan-shifts/plan-shifts';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { warningOfUnpaidWork } from '@records/shifts/unpaid-work';
import { Confirm } from '@ui/overlays/confirm';

const TRUCKING_DETAILS = [
  'jobProductionPlanSegments',
  'jobProductionPlanAlarms',
  'jobProductionPlanServiceTypeUnitOfMeasures',
  'jobProductionPlanServiceTypeUnitOfMeasureCohorts',
  'jobProductionPlanTrailerClassifications',
] as const;

/**
 * Switches trucking on or off. Switching it off removes the plan's shifts and trucking details first. If some of them stay, the
 * user is asked again. Returns false if the user has decided against it.
 */
export function* setRequiresTrucking(plan: Plan, requiresTrucking: boolean): Flow<boolean> {
  const planShifts = plan.use(PlanShifts);

  while (!requiresTrucking) {
    yield* planShifts.fetchJobScheduleShiftsTask.perform(plan);
    const shifts = withHolders(liveShiftsOf(plan));
    expectNoTimeCards(compact([...shifts.values()].map(({ timeCardId }) => timeCardId)));

    const details = (yield* all(TRUCKING_DETAILS.map((name) => plan.load(name)))).flat();
    if (shifts.size + details.length === 0) break;

    const isConfirmed = yield* plan.use(Confirm).ask({
      title: 'Turn trucking off?',
      message: joinPresent(
        [
          `This ${joinPresent(
            [
              shifts.size > 0 && `cancels ${countOf(shifts.size, 'shift')}`,
              details.length > 0 &&
                "deletes the plan's segments, alarms, service types and trailer classifications",
            ],
            ', and ',
          )}.`,
          shifts.size > 0 && (yield* warningOfUnpaidWork(plan, shifts.keys())),
        ],
        ' ',
      ),
      confirmLabel: 'Turn Trucking Off',
      isDestructive: true,
    });
    if (!isConfirmed) return false;

    if (shifts.size > 0) yield* planShifts.cancelTask.perform(plan, shifts);
    // If a truck stays, for example because a trucker has accepted it meanwhile, it needs the trucking details.
    if (liveShiftsOf(plan).length === 0) yield* removeAll(details, plan.use(FlashMessages));
  }

  yield* saveValues(plan, { requiresTrucking });
  return true;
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
