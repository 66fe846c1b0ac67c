import type { Maybe } from '@lib/values/presence';
import { KeepsEntries } from '@ui/inputs/keeps-entries';
import { useMedia } from '@ui/layout/use-media';
import { GapRow } from '@ui/scrolling/gap-row';
import { FIRST_ROWS, RowGap, useNearRows } from '@ui/scrolling/use-near-rows';
import { ListedPages } from '@ui/states/listed-pages';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { type ComponentProps, type ReactNode, use, useEffect, useState } from 'react';
import {
  type Column,
  keyOf,
  nextSort,
  pinnedColumn,
  type Sort,
  sortRows,
  widestRows,
  withEvenFigures,
} from './column';
import { DataRow, type RowDetails, type RowOptions } from './data-row';
import { Table, type TableProps } from './table';
import { alignOf, HeaderCell, PINNED, RowCell, TableFooter, TableHeader } from './table-parts';
import { TotalRow } from './total-row';
import { UnfoldHeader, visibilityOf } from './unfolding';

interface Props<Item> extends Omit<TableProps, 'children'> {
  rows: readonly Item[];
  columns: readonly Column<Item>[];
  /** Returns the React key of a row. Not needed if the rows have an `id`. */
  rowKey?: (item: Item) => string;
  rowOptions?: (item: Item) => RowOptions;
  /** Numbers the rows. */
  showIndex?: boolean;
  /** Lets the user unfold each row to see more. */
  details?: RowDetails<Item>;
  emptyText?: ReactNode;
  defaultSort?: Sort;
  /** The order of the rows, if it is kept outside the table, such as in the address. Needs `onSort`. */
  sort?: Maybe<Sort>;
  onSort?: (sort: Sort) => void;
  /** Set this if the server sorts the rows. Otherwise, a list with pages loads all of them when the user sorts it. */
  isSortedByServer?: boolean;
}

const HEADER_ROWS = 1;

/** A table with columns that can be sorted. An export first draws all rows, and then reads the table. */
export const DataTable = observer(function DataTable<Item extends object>(props: Props<Item>) {
  const { rowKey = idOf, rowOptions, showIndex, isIncomplete, emptyText = 'Nothing to show' } = props;
  const [ownSort, setOwnSort] = useState(props.defaultSort);
  const { sort = ownSort, onSort = setOwnSort } = props;
  const isPhone = useMedia().isXs;
  const pages = use(ListedPages);

  // The first row of this order may be on a page that has not loaded yet. So a sorted table loads all pages, one after the other.
  const needsNextPage = !!sort && !props.isSortedByServer && !!pages?.hasMore && !pages.isLoadingMore;
  useEffect(() => {
    if (needsNextPage) pages?.loadMore();
  }, [needsNextPage, pages]);

  const columns = props.columns
    .filter(({ hidden }) => !hidden)
    .map((column) => withEvenFigures(column, props.rows));
  const rows = props.isSortedByServer ? props.rows : sortRows(props.rows, columns, sort);

  const details = rows.some((item) => props.details?.render(item)) ? props.details : undefined;
  const leftOut = isPhone ? columns.filter(({ isWideOnly }) => isWideOnly) : [];
  const hasUnfoldCell = Boolean(details) || (leftOut.length > 0 && rows.length > 0);
  const pinned = pinnedColumn(columns);
  const colSpan = columns.length + (showIndex ? 1 : 0) + (hasUnfoldCell ? 1 : 0);
  const hasTotal = rows.length > 0 && columns.some(({ total }) => total);

  return (
    <Table
      {...props}
      hasPinnedColumn={Boolean(pinned)}
      aria-rowcount={rows.length > FIRST_ROWS ? HEADER_ROWS + rows.length + (hasTotal ? 1 : 0) : undefined}
    >
      <TableHeader>
        <tr>
          {hasUnfoldCell && <UnfoldHeader />}
          {showIndex && (
            <HeaderCell align="right" className="w-px">
              #
            </HeaderCell>
          )}
          {columns.map((column) => (
            <HeaderCell
              key={keyOf(column)}
              align={alignOf(column)}
              className={cn(visibilityOf(column), column === pinned && PINNED)}
              ignoreInDocExport={column.ignoreInDocExport}
              sortDirection={sort?.by === keyOf(column) ? sort.direction : undefined}
              onSort={column.value && (() => onSort(nextSort(column, sort)))}
            >
              <span className={column.isHeaderHidden ? 'sr-only' : undefined}>{column.header}</span>
            </HeaderCell>
          ))}
        </tr>
      </TableHeader>

      <tbody>
        <NearTableRows
          {...{ rows, columns, leftOut, pinned, rowOptions, details, colSpan, rowKey, showIndex }}
          // Draw the rows with the longest texts at once. Otherwise, the columns would change their width while the user reads.
          drawnFirst={rows.length > FIRST_ROWS ? widestRows(rows, columns) : undefined}
        />
        {rows.length === 0 && (
          <RowCell
            colSpan={colSpan}
            className="py-8 text-center text-ink-subtle"
            // If the screen has its own text, it counts as an empty state. A table with the default text needs an `EmptyState`
            // beside it.
            data-empty-state={props.emptyText ? '' : undefined}
          >
            {emptyText}
          </RowCell>
        )}
      </tbody>

      {hasTotal && (
        <TableFooter>
          <TotalRow
            {...{ rows, columns, leftOut, pinned, hasUnfoldCell, showIndex, isIncomplete, colSpan }}
          />
        </TableFooter>
      )}
    </Table>
  );
});

interface RowsProps<Item> extends Omit<ComponentProps<typeof DataRow<Item>>, 'item' | 'number' | 'position'> {
  rows: readonly Item[];
  rowKey: (item: Item) => string;
  showIndex?: boolean;
  drawnFirst?: ReadonlySet<Item>;
}

/** This is a component of its own, so that the table is not drawn again when more rows come near the view. */
const NearTableRows = observer(function NearTableRows<Item extends object>(props: RowsProps<Item>) {
  const { rows, rowKey, showIndex, drawnFirst, ...shared } = props;
  const keyOfRow = ([index, item]: readonly [number, Item]) => rowKey(item) || `row-${index}`;

  return (
    <KeepsEntries
      items={useNearRows([...rows.entries()], keyOfRow, ([, item]) => !!drawnFirst?.has(item))}
      keyOf={(row) => (row instanceof RowGap ? row.key : keyOfRow(row))}
      className={null}
    >
      {(row) =>
        row instanceof RowGap ? (
          <GapRow gap={row} colSpan={shared.colSpan} />
        ) : (
          <DataRow
            {...shared}
            item={row[1]}
            number={showIndex ? row[0] + 1 : undefined}
            position={rows.length > FIRST_ROWS ? HEADER_ROWS + row[0] + 1 : undefined}
          />
        )
      }
    </KeepsEntries>
  );
});

function idOf(item: object): string {
  return 'id' in item && typeof item.id === 'string' ? item.id : '';
}
