import { sortBy } from '@lib/lists/sort-by';
import { columnLetters } from '@lib/numbers/number-texts';
import type { Maybe } from '@lib/values/presence';
import { symbol, symbolsFill } from 'd3-shape';

interface Plan {
  jobNumber?: Maybe<string>;
  plannedTons?: Maybe<number>;
}

const SMALLEST_AREA = 10;
const TONS_PER_PIXEL = 30;

/** The shape of a plan's job in a scatter chart, centred on the origin and sized by its tons. */
export function jobSymbolPath(plan: Plan, jobNumbers: readonly string[]): string {
  const shape = symbolsFill[Math.max(positionOf(plan, jobNumbers), 0) % symbolsFill.length];

  return symbol(shape, Math.max(SMALLEST_AREA, (plan.plannedTons ?? 0) / TONS_PER_PIXEL))() ?? '';
}

/** With more jobs than shapes the shapes repeat, and a letter tells the rounds apart. */
export function jobSymbolLetter(plan: Plan, jobNumbers: readonly string[]): string | undefined {
  const position = positionOf(plan, jobNumbers);
  if (jobNumbers.length <= symbolsFill.length || position < 0) return undefined;

  return columnLetters(Math.floor(position / symbolsFill.length) + 1);
}

function positionOf({ jobNumber }: Plan, jobNumbers: readonly string[]): number {
  return jobNumber ? sortBy(jobNumbers, (number) => number).indexOf(jobNumber) : -1;
}
