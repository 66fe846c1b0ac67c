import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import type { Maybe } from '@lib/values/presence';

type Trailer = RecordOf<'trailer'>;

export function isDefaultTrailer(trailer: Maybe<Trailer>): boolean {
  return !!trailer?.id && trailer.trucker?.defaultTrailerId === trailer.id;
}

/**
 * Makes the trailer its trucker's default, or takes that back. If another trailer is the default, taking back changes nothing.
 */
export function* saveIsDefault(trailer: Trailer, isDefault: boolean): Flow {
  if (trailer.trucker && isDefault !== isDefaultTrailer(trailer))
    yield* saveValues(trailer.trucker, { defaultTrailer: isDefault ? trailer : null });
}
