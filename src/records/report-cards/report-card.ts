import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import type { Cell, Dimension } from './subjects';

const LOWEST_SCORES = [
  ['A+', 0.97],
  ['A', 0.9],
  ['B+', 0.87],
  ['B', 0.8],
  ['C+', 0.77],
  ['C', 0.7],
  ['D', 0.6],
] as const;

/** Returns a grade from "A+" to "F" for a score from 0 to 1. */
export function convertScoreToGrade(score: Maybe<number>): string | undefined {
  if (score == null || Number.isNaN(score)) return undefined;

  // A mean of several scores of 0.9 can be slightly less than 0.9.
  return LOWEST_SCORES.find(([, lowest]) => score >= lowest - 1e-9)?.[0] ?? 'F';
}

export type WeightedScore = Dimension & { score: number; product: number };

/** The grade of one trucker, driver, customer, branch, day or month. */
export class ReportCard {
  constructor(
    readonly levelLabel: string,
    readonly levelId: Cell,
    readonly weight: number,
    readonly weightedScores: readonly WeightedScore[],
    /**
     * The parts of `label`, such as the trucker's name and the driver's. Do not split the label, because names can have commas.
     */
    readonly names: readonly string[] = [levelLabel],
  ) {}

  get label(): string {
    return this.levelLabel;
  }

  get score(): number | undefined {
    const weights = sumBy(this.weightedScores, 'weight');
    return weights > 0 ? sumBy(this.weightedScores, 'product') / weights : undefined;
  }

  get weightedScore(): number | undefined {
    return this.score === undefined ? undefined : this.weight * this.score;
  }

  /** The number of points that are missing to a perfect score. */
  get opportunity(): number | undefined {
    return this.weightedScore === undefined ? undefined : this.weight - this.weightedScore;
  }

  get grade(): string | undefined {
    return convertScoreToGrade(this.score);
  }
}
