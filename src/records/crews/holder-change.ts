import type { Flow } from '@core/tasks/run';
import { asShown, recheck } from '@data/persistence/recheck';
import type { BaseModel } from '@data/records/base-model';
import type { Maybe } from '@lib/values/presence';
import { isEditableStatus } from '../time-cards/time-card-statuses';

interface Holding {
  readonly resourceId: Maybe<string>;
  readonly timeSheet: Maybe<{ readonly status: Maybe<string> }>;
}

type Position = BaseModel & Holding;

export const HOLDER_INCLUDE = 'resource,time-sheet';

/** Says who has filled a position since the page showed it: "filled", or "somebody else's". False if it can still be filled. */
export function holderChange(
  { resourceId }: Pick<Position, 'resourceId'>,
  shownId: Maybe<string>,
): string | false {
  return !!resourceId && resourceId !== shownId && (shownId ? "somebody else's" : 'filled');
}

/** What keeps a position from getting that holder, or none. Hours that were handed in would become the next one's. */
export function whyHolderStays(
  position: Holding,
  wantedId: Maybe<string>,
  shownId: Maybe<string>,
): string | false {
  const { resourceId, timeSheet } = position;
  if (resourceId === wantedId) return false;

  const status = resourceId && timeSheet?.status;
  return status && !isEditableStatus(status)
    ? `closed by its ${status} time sheet`
    : holderChange(position, shownId);
}

/**
 * Whether a position may get another holder, or none: not where a colleague has just filled it, of which the user is told.
 * `shownId` is who held it when the user chose, if that was some time ago.
 */
export function* mayChangeHolder(
  position: Position,
  wantedId: Maybe<string>,
  shownId = position.resourceId,
): Flow<boolean> {
  if (position.isNew) return true;

  const suited = yield* recheck(position, asShown([position]), {
    noun: 'position',
    *load(): Flow<Position[]> {
      return [yield* position.reload({ include: HOLDER_INCLUDE })];
    },
    whyNot: (now) => whyHolderStays(now, wantedId, shownId),
  });

  return suited.length > 0;
}
