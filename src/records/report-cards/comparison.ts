import { tracked } from '@core/reactive/tracked';
import { sumBy } from '@lib/numbers/statistics';
import { isBlank, type Maybe } from '@lib/values/presence';
import { ReportCard } from './report-card';
import { type Cell, type Dimension, numberIn, WEIGHT_COLUMN } from './subjects';

/** The response to a shift summary. */
interface Summary {
  headers: Maybe<readonly string[]>;
  values: Maybe<readonly (readonly Cell[])[]>;
}

/** The report cards of all truckers, drivers or the like, so that they can be compared. */
export class Comparison {
  readonly subject: string;
  /** The columns that tell which trucker or driver a row is about. */
  readonly level: readonly string[];
  readonly dimensions: readonly Dimension[];

  @tracked accessor reportCards: readonly ReportCard[] = [];

  constructor(options: {
    subject: string;
    level: string | readonly string[];
    dimensions: readonly Dimension[];
  }) {
    this.subject = options.subject;
    this.level = [options.level].flat();
    this.dimensions = options.dimensions;
  }

  get reportCardsWeightedScoreTotal(): number {
    return sumBy(this.reportCards, (card) => card.weightedScore ?? 0);
  }

  get reportCardsWeightTotal(): number {
    return sumBy(this.reportCards, 'weight');
  }

  get score(): number | undefined {
    const weights = this.reportCardsWeightTotal;
    return weights > 0 ? this.reportCardsWeightedScoreTotal / weights : undefined;
  }

  buildReportCards(summary: Summary): void {
    this.reportCards = buildReportCards(this, summary);
  }
}

/** Returns a card for each trucker or driver who has worked. If one has several rows, the first row counts. */
export function buildReportCards({ level, dimensions }: Comparison, summary: Summary): ReportCard[] {
  const headers = summary.headers ?? [];
  const rows = summary.values ?? [];

  const keyOf = (row: readonly Cell[]) => level.map((column) => row[headers.indexOf(column)]);
  const weightOf = (row: readonly Cell[]) => numberIn(WEIGHT_COLUMN, headers, row) ?? 0;
  const firstRows = new Map(rows.toReversed().map((row) => [JSON.stringify(keyOf(row)), row]));
  const subjects = new Set(rows.filter((row) => weightOf(row) > 0).map((row) => JSON.stringify(keyOf(row))));

  return [...subjects].flatMap((subject) => {
    const row = firstRows.get(subject) ?? [];
    const names = level.map(
      (column) => row[headers.indexOf(headers.includes(`${column}_name`) ? `${column}_name` : column)],
    );
    if (names.every(isBlank)) return [];

    const weightedScores = dimensions.map((dimension) => {
      const score =
        ('calculation' in dimension
          ? dimension.calculation(headers, row)
          : numberIn(dimension.metric, headers, row)) || 0;
      return { ...dimension, score, product: score * dimension.weight };
    });

    return new ReportCard(
      names.join(', '),
      keyOf(row)[0],
      weightOf(row),
      weightedScores,
      names.map((name) => String(name ?? '')),
    );
  });
}
