import type { RecordOf } from '@core/store/record-types';
import { hoursBetween } from '@lib/dates/instant';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';

export type Need = RecordOf<'equipment-movement.equipment-requirement'>;

/** Two plans in a row that need the same machine. `from` is undefined for its first plan. */
export interface NeedPair {
  to: Need;
  from: Need | undefined;
  /** The days between the starts of both plans, with fractions. */
  startDaysOffset: number | undefined;
}

/** Pairs each need with the machine's previous one. The keys are the ids of the needs. */
export function pairNeeds(needs: readonly Need[]): Map<string, NeedPair> {
  const pairs = [...groupToMap(sortBy(needs, 'neededFrom'), ({ resourceId }) => resourceId)].flatMap(
    ([equipmentId, own]) =>
      own.map((to, index): NeedPair => {
        const from = equipmentId ? own[index - 1] : undefined;
        const [start, next] = [from?.startAtEffective, to.startAtEffective];

        return { to, from, startDaysOffset: start && next ? hoursBetween(start, next) / 24 : undefined };
      }),
  );

  return new Map(pairs.map((pair) => [pair.to.id, pair]));
}
