import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { asShown, recheck } from '@data/persistence/recheck';
import type { BaseModel } from '@data/records/base-model';
import { joinPresent } from '@lib/text/join';
import { compact, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';

interface Position extends BaseModel {
  readonly crewType: 'labor' | 'equipment';
  readonly resourceId: Maybe<string>;
  readonly resource: Maybe<{ readonly nickname: Maybe<string> }>;
  readonly timeSheet: Maybe<object>;
  readonly startAtEffective: Maybe<Date>;
  readonly endAtEffective: Maybe<Date>;
}

const MOVES = ['inbound', 'outbound'].flatMap((way) =>
  ['equipment', 'stop-requirements.stop.stop-completion'].map(
    (part) => `${way}-movement-requirement.${part}`,
  ),
);

/**
 * The values that take the holder off a position. If a double booking was accepted, it was accepted for this person or machine only. So
 * the position refuses double bookings again. Otherwise, everybody who is booked elsewhere would be offered as the next holder.
 */
export const VACANT = { resourceId: null, isValidatingOverlapping: true } as const;

/**
 * Compares a position with what the page showed. Returns "filled" or "somebody else's" if another person or machine holds it now,
 * or else false.
 */
export function holderChange(
  { resourceId }: Pick<Position, 'resourceId'>,
  shownId: Maybe<string>,
): string | false {
  return !!resourceId && resourceId !== shownId && (shownId ? "somebody else's" : 'filled');
}

/**
 * Reloads a position, and returns why `wantedId` cannot get it, or false. A person or machine with a time sheet keeps the position.
 * Otherwise, the new holder would get their hours, or the record that they did not come. `shownId` held the position when the user
 * made the choice.
 *
 * Before you delete a position, call this with null. A position that nobody fills can have hours, too, and they would be deleted.
 */
export function* whyHolderStays(
  position: Position,
  wantedId: Maybe<string>,
  shownId: Maybe<string>,
): Flow<string | false> {
  yield* position.reload({ include: 'resource,time-sheet' });
  const { resourceId, timeSheet } = position;
  if (resourceId && resourceId === wantedId) return false;
  // The hours of an open position go to the person who fills it.
  if (!timeSheet || (!resourceId && wantedId)) return holderChange(position, shownId);

  return joinPresent(
    ['closed by its time sheet', wantedId && 'Add another position for the replacement'],
    '. ',
  );
}

/**
 * Call this before a position passes to somebody else, or to nobody. During the work, the user is told to keep the hours of the former
 * holder. Otherwise, nobody is asked to enter them, and the replacement is paid from the start. After the work, a changed crew mostly
 * corrects who came.
 */
export function tellOfWorkedHours(position: Position, wantedId: Maybe<string>): void {
  const { app, resourceId, resource, startAtEffective: start, endAtEffective: end } = position;
  const now = app.use(Clock).now();
  const isUnderWay = !!start && !!end && start <= now && now < end;
  if (!resourceId || resourceId === wantedId || !isUnderWay) return;

  const name = resource?.nickname ?? 'the former holder';
  const correction = wantedId ? ', and correct the start of this one' : '';
  app
    .use(FlashMessages)
    .warning(`If ${name} has worked here already, add another position for those hours${correction}.`, {
      sticky: true,
    });
}

/**
 * Returns why a machine cannot be taken off its plan: a lowboy still has to bring it or to collect it. The user may still delete
 * the position.
 */
export function* whyMachineStays({ app, id, crewType, resourceId }: Position): Flow<string | undefined> {
  if (crewType === 'labor' || !resourceId) return undefined;

  const load = app.use(QueryAll).byIds('equipment-requirement', [id], { include: MOVES });
  const [need] = yield* orIfFailed(load, []);
  const moveIds = compact([need?.inboundMovementRequirement, need?.outboundMovementRequirement])
    .filter((move) => move.equipmentId === resourceId && move.isAhead)
    .map((move) => move.id);

  return moveIds.length > 0
    ? `Cannot unassign resource because it is assigned to a movement requirement : [${moveIds.join(', ')}]`
    : undefined;
}

/** Whether a position can be given to `wantedId`, or to nobody. If not, the user reads why. */
export function* mayChangeHolder(
  position: Position,
  wantedId: Maybe<string>,
  shownId = position.resourceId,
): Flow<boolean> {
  if (position.isNew) return true;

  let reason: string | false = false;
  const suited = yield* recheck(position, asShown([position]), {
    noun: 'position',
    *load(): Flow<Position[]> {
      reason = yield* whyHolderStays(position, wantedId, shownId);
      return [position];
    },
    whyNot: () => reason,
  });

  if (suited.length === 0) return false;

  const hindrance = wantedId ? undefined : yield* whyMachineStays(position);
  if (hindrance) position.app.use(FlashMessages).warning(hindrance);
  else tellOfWorkedHours(position, wantedId);
  return !hindrance;
}
