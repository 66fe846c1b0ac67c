import type { Flow } from '@core/tasks/run';
import { asShown, recheck } from '@data/persistence/recheck';
import type { BaseModel } from '@data/records/base-model';
import type { Maybe } from '@lib/values/presence';

interface Position extends BaseModel {
  readonly resourceId: Maybe<string>;
}

/** What a position has become that showed another holder, or none. One that has only lost its holder may be filled all the same. */
export function holderChange(
  { resourceId }: Pick<Position, 'resourceId'>,
  shownId: Maybe<string>,
): string | false {
  return !!resourceId && resourceId !== shownId && (shownId ? "somebody else's" : 'filled');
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
      return [yield* position.reload({ include: 'resource' })];
    },
    whyNot: (now) => now.resourceId !== wantedId && holderChange(now, shownId),
  });

  return suited.length > 0;
}
