import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { settled } from '@core/tasks/waits';
import { trySave } from '@data/persistence/try-save';
import type { Plan } from '@features/plans/editor/plan-editor';
import { liveShiftsOf, PlanShifts } from '@features/shifts/plan-shifts/plan-shifts';
import { countOf } from '@lib/text/pluralize';
import { compact, type Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { warnAboutPlan } from '@records/plans/warn-about-plan';

/**
 * Call after a plan has dropped a trailer class, or replaced it with another. Trucks that were offered to nobody yet get the
 * new class. The user reads about the others, because somebody has to speak with their truckers.
 */
export function* followTrailerClass(
  plan: Plan,
  former: Maybe<RecordOf<'trailer-classification'>>,
  trailerClassificationId?: Maybe<string>,
): Flow {
  if (!former || isAccepted(plan, former.id)) return;

  const loading = yield* settled(plan.use(PlanShifts).fetchJobScheduleShiftsTask.perform(plan));
  if (loading.state !== 'succeeded') {
    plan
      .use(FlashMessages)
      .error('The shifts could not be loaded, so their trailer classes were not changed.');
    return;
  }

  const shifts = liveShiftsOf(plan).filter((shift) => shift.trailerClassificationId === former.id);

  const open = trailerClassificationId
    ? shifts.filter(
        (shift) => !shift.acceptedTruckerId && shift.offeredBrokerTenderJobScheduleShifts.length === 0,
      )
    : [];
  const linedUp = compact(open.map((shift) => shift.lineupJobScheduleShift)).filter(
    (each) => each.trailerClassificationId === former.id,
  );
  yield* trySave(open, { trailerClassificationId });
  yield* trySave(linedUp, { trailerClassificationId });

  const leftCount = shifts.length - open.length;
  if (leftCount > 0)
    warnAboutPlan(
      plan,
      `Still ordered as ${former.name ?? 'before'}: ${countOf(leftCount, 'shift')} of this plan.`,
    );
}

function isAccepted(plan: Plan, classId: string): boolean {
  return plan.jobProductionPlanTrailerClassifications.some(
    (each) =>
      each.trailerClassificationId === classId || each.trailerClassificationEquivalentIds.includes(classId),
  );
}
