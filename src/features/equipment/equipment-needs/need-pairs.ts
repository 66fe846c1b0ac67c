import type { RecordOf } from '@core/store/record-types';
import { hoursBetween } from '@lib/dates/instant';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';

export type Need = RecordOf<'equipment-movement.equipment-requirement'>;

/** A machine's way from one plan to its next. The first need of a machine has nothing before it. */
export interface NeedPair {
  to: Need;
  from: Need | undefined;
  /** From start to start, with fractions. */
  startDaysOffset: number | undefined;
}

/** By the id of the need, in the order in which the needs start. */
export function pairNeeds(needs: readonly Need[]): Map<string, NeedPair> {
  const pairs = [...groupToMap(sortBy(needs, 'startAtEffective'), ({ resourceId }) => resourceId)].flatMap(
    ([equipmentId, own]) =>
      own.map((to, index): NeedPair => {
        const from = equipmentId ? own[index - 1] : undefined;
        const [start, next] = [from?.startAtEffective, to.startAtEffective];

        return { to, from, startDaysOffset: start && next ? hoursBetween(start, next) / 24 : undefined };
      }),
  );

  return new Map(pairs.map((pair) => [pair.to.id, pair]));
}
