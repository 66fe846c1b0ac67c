import { formatNumber, shownNumber } from '@lib/numbers/format-number';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { isWhole, ListedPages } from '@ui/states/listed-pages';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { type ReactNode, use, useState } from 'react';
import { classOf, type Column, keyOf } from './column';
import { alignOf, Cell, PINNED, Row } from './table-parts';
import { LeftOutColumns, UnfoldCell, UnfoldedRow, visibilityOf } from './unfolding';

interface Props<Item> {
  rows: readonly Item[];
  columns: readonly Column<Item>[];
  /** The columns that do not fit on a phone. On a wide screen, there are none. */
  leftOut: readonly Column<Item>[];
  pinned?: Column<Item>;
  hasUnfoldCell: boolean;
  showIndex?: boolean;
  /** Some rows have not loaded yet. */
  isIncomplete?: boolean;
  colSpan: number;
}

/** The last row of a `DataTable`, which sums its columns up. */
export const TotalRow = observer(function TotalRow<Item>(props: Props<Item>) {
  const { rows, columns, pinned, hasUnfoldCell, showIndex, colSpan } = props;
  const [isUnfolded, setIsUnfolded] = useState(false);
  const pages = use(ListedPages);

  const label = props.isIncomplete || (pages && !isWhole(pages)) ? 'So far' : 'Total';
  const named = columns.find(({ isHeaderHidden }) => !isHeaderHidden);
  const leftOut = props.leftOut.filter(({ total }) => total);

  return (
    <>
      <Row isSummary>
        {hasUnfoldCell && (
          <UnfoldCell
            label={leftOut.length > 0 && 'Further totals'}
            isUnfolded={isUnfolded}
            onToggle={() => setIsUnfolded(!isUnfolded)}
          />
        )}
        {showIndex && <Cell />}
        {columns.map((column) => {
          const total = totalOf(column, rows);

          return (
            <Cell
              key={keyOf(column)}
              {...(typeof total === 'number'
                ? { type: 'number', value: shownNumber(total, column.format) }
                : { type: undefined })}
              align={alignOf(column)}
              className={cn(
                classOf(column),
                visibilityOf(column),
                column === pinned && [PINNED, 'bg-inherit'],
              )}
            >
              {column === named && !column.total ? label : textOf(column, total)}
            </Cell>
          );
        })}
      </Row>

      {isUnfolded && leftOut.length > 0 && (
        <UnfoldedRow colSpan={colSpan}>
          <LeftOutColumns columns={leftOut} contentOf={(column) => textOf(column, totalOf(column, rows))} />
        </UnfoldedRow>
      )}
    </>
  );
});

function totalOf<Item>({ total, value }: Column<Item>, rows: readonly Item[]): ReactNode {
  return total === 'sum' ? sumBy(rows, (row) => toNumber(value?.(row))) : total?.(rows);
}

function textOf<Item>({ format }: Column<Item>, total: ReactNode): ReactNode {
  return typeof total === 'number' ? formatNumber(total, format) : total;
}
