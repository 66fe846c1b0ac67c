import { yesNo } from '@lib/labels/value-labels';
import { formatNumber, shownNumber } from '@lib/numbers/format-number';
import { toNumber } from '@lib/numbers/parse-number';
import { MISSING, isBlank, type Maybe } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { ListedPages } from '@ui/states/listed-pages';
import { cn } from '@ui/theme/cn';
import type { Tone } from '@ui/theme/tone';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { classOf, type Column, keyOf } from './column';
import { alignOf, Cell, PINNED, PINNED_GROUND, Row } from './table-parts';
import { LeftOutColumns, UnfoldCell, UnfoldedRow, visibilityOf } from './unfolding';

export interface RowOptions {
  tone?: Tone;
  /** Leaves the row out of an export. */
  ignoreInDocExport?: boolean;
  className?: string;
}

export interface RowDetails<Item> {
  /** Returns the name of a row for the label of its button. */
  labelOf: (item: Item) => string;
  /** Returns the details of a row. If it returns nothing, the row has no button. */
  render: (item: Item) => ReactNode;
  /** Keeps all rows unfolded. */
  isShowingAll?: boolean;
}

interface Props<Item> {
  item: Item;
  columns: readonly Column<Item>[];
  /** The columns that do not fit on a phone. The user sees them by unfolding the row. On a wide screen, there are none. */
  leftOut: readonly Column<Item>[];
  /** The column that stays in view while the table is scrolled. */
  pinned?: Column<Item>;
  rowOptions?: (item: Item) => RowOptions;
  details?: RowDetails<Item>;
  /** The row's number, if the table numbers its rows. */
  number?: number;
  /** The row's position in the table. Screen readers need it if not all rows are drawn. */
  position?: number;
  colSpan: number;
}

/** Returns how a number is exported: rounded as its format shows it, or exactly if the column draws its own cell. */
function exportOf<Item>({ type, value: read, cell, format }: Column<Item>, value: unknown) {
  if (type !== 'number') return { type: type ?? (typeof value === 'number' ? 'figure' : undefined) } as const;
  if (!read) return { type: 'figure' } as const;

  const number = toNumber(value);
  return { type, value: cell && !format ? number : shownNumber(number, format) } as const;
}

/** Shows one row of a `DataTable`, and its details when it is unfolded. */
export const DataRow = observer(function DataRow<Item>(props: Props<Item>) {
  const { item, columns, leftOut, pinned, rowOptions, details, number, position, colSpan } = props;
  const formatDateTime = useFormatDateTime();
  const [isChosen, setIsChosen] = useState(false);
  const isUnfolded = isChosen || Boolean(details?.isShowingAll);
  const more = details?.render(item);
  const canUnfold = Boolean(more) || leftOut.length > 0;

  function textOf({ value: read, type, format, zone }: Column<Item>): Maybe<string | number> {
    const value = read?.(item);
    if (value instanceof Date) return formatDateTime(value, 'lll', { timeZone: zone?.(item) });
    if (typeof value === 'boolean') return yesNo(value);
    return type === 'number' ? formatNumber(value, format) : value;
  }

  const contentOf = (column: Column<Item>): ReactNode => (column.cell ? column.cell(item) : textOf(column));

  function nameOfRow() {
    if (details) return details.labelOf(item);

    const named = columns.find(({ value, isHeaderHidden }) => value && !isHeaderHidden);
    return (named && textOf(named)) ?? 'this row';
  }

  return (
    <>
      <Row aria-rowindex={position} {...rowOptions?.(item)}>
        {(details || leftOut.length > 0) && (
          <UnfoldCell
            label={canUnfold && `Details of ${nameOfRow()}`}
            isUnfolded={isUnfolded}
            onToggle={() => setIsChosen(!isChosen)}
          />
        )}
        {number && (
          <Cell type="number" value={number} className="text-ink-subtle">
            {number}
          </Cell>
        )}
        {columns.map((column) => {
          const content = contentOf(column);

          const look = cn(visibilityOf(column), column === pinned && [PINNED, PINNED_GROUND]);

          return isBlank(content) ? (
            <Cell key={keyOf(column)} align={alignOf(column)} className={look}>
              <span className="text-ink-subtle">{MISSING}</span>
            </Cell>
          ) : (
            <Cell
              key={keyOf(column)}
              {...exportOf(column, column.value?.(item))}
              align={alignOf(column)}
              className={cn(classOf(column), look)}
            >
              {content}
            </Cell>
          );
        })}
      </Row>

      {isUnfolded && canUnfold && (
        <UnfoldedRow detailsOf={String(nameOfRow())} colSpan={colSpan}>
          <LeftOutColumns columns={leftOut} contentOf={contentOf} />
          <ListedPages value={undefined}>{more}</ListedPages>
        </UnfoldedRow>
      )}
    </>
  );
});
