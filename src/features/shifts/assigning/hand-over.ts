import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { tryDelete, trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { isBefore, latest } from '@lib/dates/compare-dates';
import { hoursBetween, startOfMinute } from '@lib/dates/instant';
import { countedLoads } from '@lib/hauling/tickets';
import { roundTo } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { isEndedTenderStatus } from '@records/tenders/tender-statuses';
import { Confirm } from '@ui/overlays/confirm';
import { canCheckIn } from '../check-in/check-in-rules';
import type { Shift } from '../frame/shift';
import { checkWhatIsLeft, type Manning, splitShift } from './split-shift';

type HeldShift = Pick<Shift, 'id' | 'startAt' | 'sellerOperationsContactId'>;

/** If this is "replaced", the caller still has to save the new driver. */
type Outcome = 'replaced' | 'kept' | 'split';

/** What the user wants. To split the shift, call the function. */
export type HandOver = 'replaced' | 'kept' | (() => Flow);

const UNKNOWN_WORK =
  'Whether the driver has checked in or hauled could not be read. If so, all of it passes to the next driver, and this one can no longer enter a time card.';

/**
 * Returns whether the shift was returned or cancelled since the page was loaded. The next driver would drive for nothing, so a notice says
 * it. If this cannot be read, the save decides.
 */
function* hasEndedMeanwhile(owner: Pick<Owner, 'use'>, { id }: HeldShift): Flow<boolean> {
  const read = owner
    .use(Store)
    .find('shift-assigning.tender-job-schedule-shift', id, { reload: true, include: 'tender' });
  const shift = yield* orIfFailed(read, undefined);
  const status = shift?.cancelledAt ? 'cancelled' : shift?.tender?.status;
  if (!isEndedTenderStatus(status)) return false;

  owner.use(FlashMessages).warning(`The shift has been ${status} meanwhile. Nobody was assigned.`);
  return true;
}

/** Asks like `askToHandOver`. If the user wants to split the shift, this does it. */
export function* handOver(...choice: Parameters<typeof askToHandOver>): Flow<Outcome> {
  const wanted = yield* askToHandOver(...choice);
  if (typeof wanted === 'string') return wanted;

  yield* wanted();
  return 'split';
}

/**
 * Asks before the user replaces a driver who has checked in or hauled. The check-in, the loads and the time card belong to the shift, so
 * they would pass to the new driver. The user can split the shift instead, and then the first driver is paid for the morning.
 */
export function* askToHandOver(
  owner: Pick<Owner, 'use'>,
  shift: HeldShift,
  next: Manning,
  { canSplit = true } = {},
): Flow<HandOver> {
  const { sellerOperationsContactId: formerId } = shift;
  const { sellerOperationsContactId: nextId } = next;
  if (nextId && nextId !== formerId && (yield* hasEndedMeanwhile(owner, shift))) return 'kept';

  const isUnderWay = canCheckIn(shift, { isAdmin: false, now: owner.use(Clock).now() });
  if (!formerId || nextId === undefined || nextId === formerId || !isUnderWay) return 'replaced';

  const verb = nextId ? 'Replace' : 'Remove';
  const confirmChange = (subject: string, message: string) =>
    owner.use(Confirm).ask({
      title: `${verb} the driver of a shift ${subject}?`,
      message,
      confirmLabel: `${verb} Driver`,
      cancelLabel: 'Keep Driver',
      isDestructive: true,
    });

  const worked = yield* readWork(owner, shift);
  if (!worked) return (yield* confirmChange('that may be under way', UNKNOWN_WORK)) ? 'replaced' : 'kept';
  const { sellerOperationsContactId: presentId } = worked;
  // The driver has refused the shift, or an earlier try was saved and only its response was lost.
  if (!presentId || presentId === nextId) return 'replaced';
  if (presentId !== formerId) {
    owner.use(FlashMessages).warning('Somebody else has changed the driver of this shift meanwhile.');
    return 'kept';
  }

  // Counts tickets that are not accepted yet, because most are accepted only after the shift.
  const hauled = countedLoads(worked.materialTransactions);
  const workDone = compact([
    worked.readyToWorkServiceEvent && 'checked in',
    hauled.length > 0 && `hauled ${countOf(hauled.length, 'load')}`,
  ]);
  if (workDone.length === 0) return 'replaced';

  const name = worked.driver?.name ?? 'The driver';
  const hasWorked = `${name} has ${workDone.join(' and ')}.`;
  const isEarly = hasJustBegun(worked);
  const outcome =
    isEarly && nextId ? 'the next driver has to check in' : 'all of it passes to the next driver';
  const loss = joinPresent([
    `${outcome}, and ${name} can no longer enter a time card.`,
    // Before the end of the shift, hours on the sheet are for work that this driver has done.
    worked.hasEnded &&
      (yield* hasTimeSheet(worked)) &&
      `The hours on ${name}’s time sheet stay, so correct them, too.`,
  ]);

  // After the end of the shift, another driver is only a correction. So a split is not offered.
  if (!nextId || !canSplit || worked.hasEnded) {
    const subject = worked.hasEnded ? 'that was worked' : 'under way';
    return (yield* confirmChange(subject, `${hasWorked} If you go on, ${loss}`)) ? 'replaced' : 'kept';
  }

  const [proposed, alternative] = isEarly
    ? ['Replace Driver', 'Split Shift']
    : ['Split Shift', 'Replace Driver'];
  const answer = yield* owner.use(Confirm).choose({
    title: 'Replace the driver of a shift under way?',
    message: [
      hasWorked,
      'Split the shift, and the next driver gets one for the rest. Each has a time card.',
      `If you replace the driver, ${loss}`,
    ].join('\n\n'),
    confirmLabel: proposed,
    alternativeLabel: alternative,
    cancelLabel: 'Keep Driver',
  });
  if (!answer) return 'kept';
  if ((answer === 'alternative' ? alternative : proposed) === 'Replace Driver') return 'replaced';

  return () => splitOffTheRest(owner, worked, hauled, next);
}

/**
 * Call this after a driver was saved, and pass the former one. If that driver had only just checked in, this deletes the check-in.
 * Otherwise, the next driver would count as arrived while still on the way, and would be paid from then on. If the shift had no driver, the
 * office has checked in the truck, so the check-in stays.
 */
export function* reopenCheckIn(owner: Pick<Owner, 'use'>, shift: HeldShift, formerId: Maybe<string>): Flow {
  const { sellerOperationsContactId: nextId } = shift;
  const isReplaced = !!formerId && !!nextId && nextId !== formerId;
  if (!isReplaced || !canCheckIn(shift, { isAdmin: false, now: owner.use(Clock).now() })) return;

  const worked = yield* readWork(owner, shift);
  const checkIn = worked?.readyToWorkServiceEvent;
  if (
    checkIn &&
    hasJustBegun(worked) &&
    isBefore(checkIn.createdAt, worked.sellerOperationsContactAssignedAt)
  )
    yield* tryDelete(checkIn, { failureMessage: 'The check-in of the former driver still counts.' });
}

function readWork(owner: Pick<Owner, 'use'>, { id }: Pick<HeldShift, 'id'>): Flow<Shift | undefined> {
  const read = owner.use(Store).find('tender-job-schedule-shift', id, {
    reload: true,
    include:
      'seller-operations-contact,service-events,job-schedule-shift,material-transactions.material-unit-of-measure-quantities.unit-of-measure',
  });

  return orIfFailed(read, undefined);
}

/** Whether the driver's day has hours on a time sheet. It belongs to the driver, and not to the shift. */
function* hasTimeSheet(worked: Shift): Flow<boolean> {
  const load = worked.reloadRelationship('truckerShiftSet', { include: 'time-sheet' });
  const day = yield* orIfFailed(load, null);

  return !!day?.timeSheet?.durationMinutes;
}

/**
 * In the first hour there is hardly any work to pay the first driver for. Later a split is proposed, even if no load is known yet.
 */
function hasJustBegun(worked: Shift): boolean {
  const begunAt = latest([worked.readyToWorkServiceEvent?.occurredAt, worked.startAt]);
  const isIdle = countedLoads(worked.materialTransactions).length === 0;

  return isIdle && !!begunAt && hoursBetween(begunAt, worked.use(Clock).now()) < 1;
}

/** Gives the loads and tons that are still to be hauled to a new shift, which begins now. */
function* splitOffTheRest(
  owner: Pick<Owner, 'use'>,
  worked: Shift,
  hauled: Shift['materialTransactions'],
  next: Manning,
): Flow {
  const planned = yield* worked.load('jobScheduleShift');
  if (!planned) return;
  yield* checkWhatIsLeft(planned);

  const { expectedMaterialTransactionCount: loads, expectedMaterialTransactionTons: tons } = planned;
  const left = (expected: Maybe<number>, done: number) =>
    expected == null ? null : roundTo(Math.max(0, expected - done), 2);

  const rest = yield* splitShift(
    owner,
    planned,
    {
      newStartAt: latest([startOfMinute(owner.use(Clock).now()), planned.startAt]),
      expectedMaterialTransactionCount: left(loads, hauled.length),
      expectedMaterialTransactionTons: left(tons, sumBy(hauled, 'tons')),
    },
    next,
  );

  // The plant loads the next driver only with a release. Some fit no planned material, and the office has attached them all the same.
  const releases = yield* orIfFailed(worked.reloadRelationship('materialPurchaseOrderReleases'), []);
  const unused = releases.filter(({ status }) => status !== 'redeemed');
  if (rest) yield* trySave(unused, { tenderJobScheduleShiftId: rest.id, skipShiftValidation: true });

  owner
    .use(FlashMessages)
    .success(
      `The shift was split. ${worked.driver?.name ?? 'The driver'} keeps the first part, with its time card.`,
    );
}
