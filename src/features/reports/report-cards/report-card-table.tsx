import { labelIn } from '@features/reports/shift-analytics/levels';
import { gradeColor } from '@lib/colors/status-colors';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { isPresent, type Maybe } from '@lib/values/presence';
import type { Comparison } from '@records/report-cards/comparison';
import { convertScoreToGrade, type ReportCard } from '@records/report-cards/report-card';
import { Badge } from '@ui/badges/badge';
import { CardCell } from '@ui/cards/card-cells';
import { Figures } from '@ui/reports/figures';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

const SHARE = { format: '0%' };

/** Returns the text of a row's name. A row may stand for a day or a month, which must be formatted. */
const labelOf = (name: string, level: string) =>
  level === 'date' && name ? formatDay(name, 'ddd, ll') : labelIn({ [level]: name }, level);

interface Props {
  comparison: Comparison;
  title: string;
  /** The heading of the first column: "Trucker". If the comparison has several levels, give a heading for each. */
  header: string | readonly string[];
  /** Called when the user clicks a name. Without it, the names are plain text. */
  onOpen?: (id: string) => void;
  /** Returns false for a row whose name stays plain text, because its page is closed to the user. */
  canOpen?: (id: string) => boolean;
  /** The column by which the table is sorted at first, highest figures first. */
  sortBy?: string;
  actions?: ReactNode;
}

/** Lists the report cards. The first ones are those whose improvement would raise the total grade most. */
export const ReportCardTable = observer(function ReportCardTable(props: Props) {
  const { comparison, title, header, onOpen, canOpen, sortBy = 'Opportunity', actions } = props;

  const columns: Column<ReportCard>[] = [
    ...[header].flat().map((levelHeader, index): Column<ReportCard> => ({
      header: levelHeader,
      value: (card) => card.names[index],
      cell({ names, levelId }) {
        const label = labelOf(names[index] ?? '', comparison.level[index] ?? '');

        return onOpen && index === 0 && isPresent(levelId) && canOpen?.(String(levelId)) !== false ? (
          <button
            type="button"
            className="link cursor-pointer text-left"
            onClick={() => onOpen(String(levelId))}
          >
            {label}
          </button>
        ) : (
          label
        );
      },
      wraps: true,
      className: 'min-w-32 sm:w-1/4',
    })),
    {
      header: 'Grade',
      value: (card) => card.score,
      cell: (card) => <Grade score={card.score} />,
      total: () => <Grade score={comparison.score} />,
    },
    {
      header: 'Score',
      type: 'number',
      isWideOnly: sortBy !== 'Score',
      format: SHARE,
      value: (card) => card.score,
      total: () => comparison.score,
    },
    { header: 'Shifts', type: 'number', isWideOnly: true, value: (card) => card.weight, total: 'sum' },
    ...comparison.dimensions.map((dimension, index): Column<ReportCard> => ({
      header: dimension.title,
      type: 'number',
      isWideOnly: true,
      format: SHARE,
      value: (card) => card.weightedScores[index]?.score,
      total: () => meanOf(comparison, index),
    })),
    {
      header: 'Opportunity',
      type: 'number',
      isWideOnly: sortBy !== 'Opportunity',
      format: { precision: 1 },
      value: (card) => card.opportunity,
      total: 'sum',
    },
  ];

  return (
    <DataTable
      {...{ title, columns, actions }}
      isExportable
      rows={comparison.reportCards}
      defaultSort={{ by: sortBy, direction: 'descending' }}
      emptyText="No shifts in this period"
    />
  );
});

/** Shows the total grade of all cards, and the figures from which it is calculated. */
export const ComparisonFigures = observer(function ComparisonFigures({
  comparison,
}: {
  comparison: Comparison;
}) {
  const grade = convertScoreToGrade(comparison.score);

  return (
    <Figures>
      <CardCell
        label="Grade"
        tone={gradeColor(grade)}
        hint={`Score ${formatNumber(comparison.score, SHARE)}`}
      >
        {grade}
      </CardCell>
      <CardCell label="Shifts">{formatNumber(comparison.reportCardsWeightTotal)}</CardCell>
      {comparison.dimensions.map(({ title, description }, index) => (
        <CardCell key={title} label={title} hint={description}>
          {formatNumber(meanOf(comparison, index), SHARE)}
        </CardCell>
      ))}
    </Figures>
  );
});

function Grade({ score }: { score: Maybe<number> }) {
  const grade = convertScoreToGrade(score);

  return (
    grade && (
      <Badge variant="soft" tone={gradeColor(grade)}>
        {grade}
      </Badge>
    )
  );
}

function meanOf({ reportCards, reportCardsWeightTotal }: Comparison, dimension: number): number {
  const sum = sumBy(reportCards, (card) => card.weight * (card.weightedScores[dimension]?.score ?? 0));

  return sum / reportCardsWeightTotal;
}
