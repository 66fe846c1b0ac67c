import { groupToMap } from '@lib/lists/group-by';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';

interface TruckState {
  readonly name: string;
  /** In minutes. */
  readonly duration?: Maybe<number>;
}

export interface LoggedTruck {
  readonly stateLog: readonly TruckState[];
}

const LABELS = { productive: 'Working', non_productive: 'Waiting' } as const;

export interface TruckProductivity {
  key: keyof typeof LABELS;
  label: string;
  minutes: number;
  cost: number;
}

/** Adds up the minutes that trucks have worked and waited, and what these cost. */
export function summarizeTruckProductivity(
  trucks: readonly LoggedTruck[],
  costPerTruckHour: number,
): TruckProductivity[] {
  const statesByKey = groupToMap(
    trucks.flatMap((truck) => truck.stateLog),
    productivityOf,
  );

  return [...statesByKey].flatMap(([key, states]) => {
    const minutes = sumBy(states, 'duration');

    return key ? { key, label: LABELS[key], minutes, cost: (minutes / 60) * costPerTruckHour } : [];
  });
}

/** Returns null for a state that is neither work nor waiting, such as a staggered start. */
function productivityOf({ name }: TruckState): TruckProductivity['key'] | null {
  if (/wait|padding/.test(name)) return 'non_productive';

  return /handle|driving/.test(name) ? 'productive' : null;
}
