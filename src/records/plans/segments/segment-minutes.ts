import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';

interface Timed {
  readonly plannedMinutes: Maybe<number>;
}

export function totalSegmentPlannedMinutes(segments: Maybe<readonly Timed[]>): number {
  return sumBy(segments ?? [], 'plannedMinutes');
}

/** Adds up the minutes of neighbouring segments with the same cost code. */
export function costCodeSegments<Code extends { id: string }>(
  segments: Maybe<readonly (Timed & { readonly costCode: Code | null })[]>,
): { costCode: Code | null; plannedMinutes: number }[] {
  const groups: { costCode: Code | null; plannedMinutes: number }[] = [];

  for (const { costCode, plannedMinutes } of segments ?? []) {
    const open = groups.at(-1);

    if (open && open.costCode?.id === costCode?.id) open.plannedMinutes += plannedMinutes ?? 0;
    else groups.push({ costCode, plannedMinutes: plannedMinutes ?? 0 });
  }

  return groups;
}
