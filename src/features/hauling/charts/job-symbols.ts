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

/** The shapes of the jobs in a scatter chart. Make them once for all of its plans, of which there may be thousands. */
export function jobSymbols(jobNumbers: readonly string[]) {
  const positions = new Map(sortBy(jobNumbers, (number) => number).map((number, index) => [number, index]));
  const positionOf = ({ jobNumber }: Plan) => positions.get(jobNumber ?? '') ?? -1;

  return {
    /** The shape of a plan's job, centred on the origin and sized by its tons. */
    pathOf: (plan: Plan): string => {
      const shape = symbolsFill[Math.max(positionOf(plan), 0) % symbolsFill.length];

      return symbol(shape, Math.max(SMALLEST_AREA, (plan.plannedTons ?? 0) / TONS_PER_PIXEL))() ?? '';
    },

    /** With more jobs than shapes the shapes repeat, and a letter tells the rounds apart. */
    letterOf: (plan: Plan): string | undefined => {
      const position = positionOf(plan);
      if (jobNumbers.length <= symbolsFill.length || position < 0) return undefined;

      return columnLetters(Math.floor(position / symbolsFill.length) + 1);
    },
  };
}
