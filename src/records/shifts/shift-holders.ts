import { ServerError } from '@core/errors/server-error';
import type { Flow } from '@core/tasks/run';
import { settled } from '@core/tasks/waits';
import type { BaseModel } from '@data/records/base-model';
import { lightCopy } from '@data/records/record';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';

export class HeldShift extends lightCopy('shift-holders', 'tender-job-schedule-shift', [
  'sellerOperationsContact',
  'sellerOperationsContactDraft',
  'tractor',
  'trailer',
  'trailerDraft',
]) {}

export class ShiftHolder extends lightCopy('shift-holders', 'user', ['name']) {}
export class HeldTractor extends lightCopy('shift-holders', 'tractor', ['number']) {}
export class HeldTrailer extends lightCopy('shift-holders', 'trailer', ['number']) {}

const INCLUDE = 'seller-operations-contact,seller-operations-contact-draft,tractor,trailer,trailer-draft';

const GIVEN = {
  sellerOperationsContactId: 'to another driver',
  sellerOperationsContactDraftId: 'to another driver',
  tractorId: 'another tractor',
  trailerId: 'another trailer',
  trailerDraftId: 'another trailer',
};

type Side = keyof typeof GIVEN;
type Holders = { readonly [Each in Side]?: Maybe<string> };

const SIDES = Object.keys(GIVEN) as Side[];

/** Fails where a colleague has given the shift to somebody else meanwhile. Another try replaces them knowingly. */
export type KeepOthers = (wanted: Holders) => Flow;

/**
 * Several people hand out drivers, tractors and trailers at the same time. Call it when the user chooses, and the result in
 * the save's `beforeSend`.
 */
export function rememberHolders(shift: BaseModel & Holders): KeepOthers {
  const holdersOf = (holders: Holders) => new Map(SIDES.map((side) => [side, holders[side]]));
  let shown = holdersOf(shift);

  return function* (wanted) {
    const present = yield* shift
      .use(Store)
      .find('shift-holders.tender-job-schedule-shift', shift.id, { reload: true, include: INCLUDE });

    const before = shown;
    shown = holdersOf(present);
    const overtaken = SIDES.find((side) => {
      const [shownId, presentId] = [before.get(side), shown.get(side)];
      // What was not known cannot have changed.
      return (
        side in wanted && shownId !== undefined && presentId && ![shownId, wanted[side]].includes(presentId)
      );
    });
    if (!overtaken) return;

    yield* settled(shift.reload({ include: INCLUDE }));
    const detail = `The shift was given ${GIVEN[overtaken]} meanwhile. Try again to change that.`;
    throw new ServerError([{ status: '409', detail }]);
  };
}
