import { ServerError } from '@core/errors/server-error';
import type { Owner } from '@core/services/owner';
import type { Flow, Run } from '@core/tasks/run';
import { asShown, type Shown } from '@data/persistence/recheck';
import { saveValues } from '@data/persistence/save-values';
import { toTheEnd } from '@data/persistence/to-the-end';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { formatJobName } from '@lib/labels/job-labels';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact, presence } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { loadShiftsWaitingForDispatch } from '@records/lineup-view/queries';
import type { ViewLineupShift } from '@records/lineup-view/shift';
import { Confirm } from '@ui/overlays/confirm';

interface DispatchChoices {
  comment: string;
  autoOfferCustomerTenders: boolean;
  autoOfferTruckerTenders: boolean;
  autoAcceptTruckerTenders: boolean;
}

const STILL_ON_LINEUP = 'The new shifts are on the lineup, and may still go out with its next dispatch.';

/** The shifts that a button offers to send out. */
export type Offered = Shown<Pick<ViewLineupShift, 'lineupId' | 'truckerId'>>;

export function asOffered(waiting: readonly ViewLineupShift[]): Offered {
  return asShown(waiting, ({ lineupId, truckerId }) => ({ lineupId, truckerId }));
}

/**
 * Dispatches the lineups of these shifts. A dispatch takes all shifts that are ready. If these are no longer the ones that the button
 * named, the user is asked again. Returns whether all lineups went out.
 */
export function dispatchAsShown(
  owner: Pick<Owner, 'use'>,
  offered: Offered,
  choices: DispatchChoices,
): Run<boolean> {
  // A user who leaves the page right after pressing the button still wants the dispatch.
  return toTheEnd(owner, () => dispatch(owner, offered, choices));
}

function* dispatch(owner: Pick<Owner, 'use'>, offered: Offered, choices: DispatchChoices): Flow<boolean> {
  const lineupIds = uniq(compact([...offered.values()].map(({ lineupId }) => lineupId)));
  const ready = yield* loadShiftsWaitingForDispatch(owner, lineupIds);
  const waiting = ready.filter((shift) => shift.isWaitingForDispatch);

  const news = whatIsNew(offered, waiting);
  if (news && waiting.length === 0) {
    owner.use(FlashMessages).warning(`Nothing was dispatched. Meanwhile ${news}.`);
    return false;
  }
  if (news) {
    const isMeant = yield* owner.use(Confirm).ask({
      title: `Dispatch ${countOf(waiting.length, 'shift')} now?`,
      message: joinPresent(
        [
          `Meanwhile ${news}.`,
          choices.autoAcceptTruckerTenders && 'All of them will be accepted for their truckers.',
        ],
        ' ',
      ),
      confirmLabel: 'Dispatch',
      cancelLabel: 'Not Yet',
    });
    // A colleague may have changed the lineup while this question was open, so the shifts are compared again.
    return isMeant && (yield* dispatch(owner, asOffered(waiting), choices));
  }

  if (!(yield* holdBackCalledOff(owner, ready))) return false;

  const dispatches = uniq(waiting.map(({ lineupId }) => lineupId)).map((lineupId) =>
    owner.use(Store).create('lineup-dispatch', { lineupId }),
  );
  return yield* trySave(dispatches, { ...choices, comment: presence(choices.comment) });
}

/**
 * Dispatches shifts that were just put on a lineup. A dispatch also takes all other shifts that are ready there, so the user is asked about
 * them first. Returns whether the shifts went out.
 */
export function* dispatchNewShifts(
  owner: Pick<Owner, 'use'>,
  lineupId: string,
  lineupShiftIds: readonly string[],
  choices: Partial<DispatchChoices>,
): Flow<boolean> {
  try {
    const ready = yield* loadShiftsWaitingForDispatch(owner, [lineupId]);
    const others = ready.filter((shift) => shift.isWaitingForDispatch && !lineupShiftIds.includes(shift.id));

    const doubtful = others.filter((shift) => planOf(shift)?.isOnHold || planOf(shift)?.isApproved === false);

    const isWanted =
      others.length === 0 ||
      (yield* owner.use(Confirm).ask({
        title: `Send out ${countOf(others.length, 'other shift')} too?`,
        message: joinPresent(
          [
            'A dispatch takes all that is ready on the lineup. Otherwise the new shifts wait there as well.',
            doubtful.length > 0 && `On hold, or not approved: ${planNamesOf(doubtful)}.`,
          ],
          ' ',
        ),
        confirmLabel: 'Send All',
        cancelLabel: 'Not Yet',
      }));
    if (!isWanted || !(yield* holdBackCalledOff(owner, ready))) return false;

    yield* saveValues(owner.use(Store).create('lineup-dispatch'), { ...choices, lineupId });
  } catch (failure) {
    if (!(failure instanceof ServerError)) throw failure;
    // A user who gives up here would not expect the trucks that the next dispatch sends.
    throw new ServerError([...failure.errors, { detail: STILL_ON_LINEUP }]);
  }
  return true;
}

/**
 * Holds back the shifts that were called off. If the server refuses, the user decides whether to dispatch the others all the
 * same. Returns whether to dispatch.
 */
function* holdBackCalledOff(owner: Pick<Owner, 'use'>, ready: readonly ViewLineupShift[]): Flow<boolean> {
  const calledOff = ready.filter((shift) => shift.isCalledOff);
  if (yield* holdBack(calledOff)) return true;

  return yield* owner.use(Confirm).ask({
    title: 'Dispatch all the same?',
    message: `${countOf(calledOff.length, 'shift')} of plans that were called off could not be held back. Trucks may be ordered for them, too.`,
    confirmLabel: 'Dispatch',
    cancelLabel: 'Not Yet',
  });
}

/** Marks shifts as not ready, because a dispatch takes every shift that is ready. */
export const holdBack = (shifts: readonly ViewLineupShift[]): Run<boolean> =>
  trySave(shifts, { isReadyToDispatch: false });

export const planOf = (shift: ViewLineupShift) => shift.jobScheduleShift?.job?.jobProductionPlan;

export const planNamesOf = (shifts: readonly ViewLineupShift[]) =>
  uniq(compact(shifts.map(planOf)))
    .map(formatJobName)
    .join(', ');

function whatIsNew(offered: Offered, waiting: readonly ViewLineupShift[]): string {
  const added = waiting.filter(({ id }) => !offered.has(id));
  const kept = waiting.filter(({ id }) => offered.has(id));
  const reassigned = kept.filter(({ id, truckerId }) => offered.get(id)?.truckerId !== truckerId);
  const goneCount = offered.size - kept.length;

  return joinPresent(
    [
      goneCount > 0 && `${countOf(goneCount, 'shift')} dropped out`,
      added.length > 0 && `${countOf(added.length, 'more shift')} became ready`,
      reassigned.length > 0 && `${countOf(reassigned.length, 'shift')} went to another trucker`,
    ],
    ', and ',
  );
}
