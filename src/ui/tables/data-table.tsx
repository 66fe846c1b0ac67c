import { yesNo } from '@lib/labels/value-labels';
import { formatNumber } from '@lib/numbers/format-number';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { isBlank, type Maybe } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { Btn } from '@ui/buttons/btn';
import { isWhole, ListedPages } from '@ui/states/listed-pages';
import { cn } from '@ui/theme/cn';
import type { Tone } from '@ui/theme/tone';
import { observer } from 'mobx-react-lite';
import { type ReactNode, use, useDeferredValue, useState } from 'react';
import { type Column, keyOf, nextSort, type Sort, sortRows } from './column';
import { Table, type TableProps } from './table';
import { alignOf, Cell, HeaderCell, Row, RowCell, TableHeader } from './table-parts';

/** A long table shows this many rows at once, and the rest a moment later. */
const FIRST_ROWS = 60;

const UNFOLD_CELL = 'w-0 py-0 pr-0 first:pl-2 touch:first:pl-0';

interface RowOptions {
  tone?: Tone;
  ignoreInDocExport?: boolean;
  className?: string;
}

interface RowDetails<Item> {
  /** Names the row in the label of its button. */
  labelOf: (item: Item) => string;
  /** A row for which it answers nothing has no button. */
  render: (item: Item) => ReactNode;
  /** Keeps every row unfolded. */
  isShowingAll?: boolean;
}

interface Props<Item> extends Omit<TableProps, 'children'> {
  rows: readonly Item[];
  columns: readonly Column<Item>[];
  /** Rows with an `id` need none. */
  rowKey?: (item: Item) => string;
  rowOptions?: (item: Item) => RowOptions;
  showIndex?: boolean;
  /** Lets each row unfold to show more beneath it. */
  details?: RowDetails<Item>;
  emptyText?: ReactNode;
  defaultSort?: Sort;
  /** With `onSort`, for an order that lives in the address. */
  sort?: Maybe<Sort>;
  onSort?: (sort: Sort) => void;
  /** The rows of a paged list must be sorted where they all are. */
  isSortedByServer?: boolean;
}

/** Rows under sortable columns. It draws every row, since an export reads what is rendered. */
export const DataTable = observer(function DataTable<Item extends object>(props: Props<Item>) {
  const { rowKey = idOf, rowOptions, showIndex, emptyText = 'Nothing to show' } = props;
  const [ownSort, setOwnSort] = useState(props.defaultSort);
  const { sort = ownSort, onSort = setOwnSort } = props;

  const columns = props.columns.filter(({ hidden }) => !hidden);
  const rows = props.isSortedByServer ? props.rows : sortRows(props.rows, columns, sort);

  const drawnCount = useDeferredValue(Math.max(rows.length, FIRST_ROWS), FIRST_ROWS);

  const details = rows.some((item) => props.details?.render(item)) ? props.details : undefined;
  const colSpan = columns.length + (showIndex ? 1 : 0) + (details ? 1 : 0);
  const totalled = columns.filter(({ total }) => total);
  const pages = use(ListedPages);
  const named = columns.find(({ isHeaderHidden }) => !isHeaderHidden);

  return (
    <Table {...props} isIncomplete={drawnCount < rows.length}>
      <TableHeader>
        <tr>
          {details && (
            <HeaderCell ignoreInDocExport className={UNFOLD_CELL}>
              <span className="sr-only">Details</span>
            </HeaderCell>
          )}
          {showIndex && (
            <HeaderCell align="right" className="w-0">
              #
            </HeaderCell>
          )}
          {columns.map((column) => (
            <HeaderCell
              key={keyOf(column)}
              align={alignOf(column)}
              className={visibilityOf(column)}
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
        {rows.slice(0, drawnCount).map((item, index) => (
          <DataRow
            key={rowKey(item) || `row-${index}`}
            {...{ item, columns, rowOptions, details, colSpan }}
            number={showIndex ? index + 1 : undefined}
          />
        ))}
        {rows.length === 0 && (
          <RowCell
            colSpan={colSpan}
            className="py-8 text-center text-ink-subtle"
            // A screen's own words say what would be here. Others need an `EmptyState` beside the table.
            data-empty-state={props.emptyText ? '' : undefined}
          >
            {emptyText}
          </RowCell>
        )}
      </tbody>

      {rows.length > 0 && totalled.length > 0 && (
        <tfoot>
          <Row isSummary className={visibilityOf({ isWideOnly: totalled.every((each) => each.isWideOnly) })}>
            {details && <Cell className={UNFOLD_CELL} />}
            {showIndex && <Cell />}
            {columns.map((column) => {
              const total = totalOf(column, rows);

              return (
                <Cell
                  key={keyOf(column)}
                  type={isBlank(total) ? undefined : column.type}
                  align={alignOf(column)}
                  className={visibilityOf(column)}
                >
                  {column === named && !column.total
                    ? pages && !isWhole(pages)
                      ? 'So far'
                      : 'Total'
                    : total}
                </Cell>
              );
            })}
          </Row>
        </tfoot>
      )}
    </Table>
  );
});

interface DataRowProps<Item> extends Pick<Props<Item>, 'columns' | 'rowOptions' | 'details'> {
  item: Item;
  number?: number;
  colSpan: number;
}

const DataRow = observer(function DataRow<Item>(props: DataRowProps<Item>) {
  const { item, columns, rowOptions, details, number, colSpan } = props;
  const formatDateTime = useFormatDateTime();
  const [isChosen, setIsChosen] = useState(false);
  const isUnfolded = isChosen || Boolean(details?.isShowingAll);
  const more = details?.render(item);

  function contentOf({ cell, value: read, type, format }: Column<Item>): ReactNode {
    if (cell) return cell(item);

    const value = read?.(item);
    if (value instanceof Date) return formatDateTime(value, 'lll');
    if (typeof value === 'boolean') return yesNo(value);
    return type === 'number' ? formatNumber(value, format) : value;
  }

  return (
    <>
      <Row {...rowOptions?.(item)}>
        {details && (
          <Cell className={UNFOLD_CELL}>
            {more && (
              <Btn
                variant="ghost"
                size="xs"
                icon={isUnfolded ? 'chevron-down' : 'chevron-right'}
                aria-label={`Details of ${details.labelOf(item)}`}
                aria-expanded={isUnfolded}
                tooltip=""
                className="align-middle aria-expanded:bg-transparent"
                onClick={() => setIsChosen(!isChosen)}
              />
            )}
          </Cell>
        )}
        {number && (
          <Cell type="number" className="text-ink-subtle">
            {number}
          </Cell>
        )}
        {columns.map((column) => {
          const content = contentOf(column);

          const value = column.value?.(item);

          // A missing figure is not typed as a number, or it would be exported as 0.
          const isMissing = column.type === 'number' && column.value && isBlank(value);
          const type = column.type ?? (typeof value === 'number' ? 'figure' : undefined);

          return isBlank(content) ? (
            <Cell key={keyOf(column)} align={alignOf(column)} className={visibilityOf(column)}>
              <span className="text-ink-subtle">-</span>
            </Cell>
          ) : (
            <Cell
              key={keyOf(column)}
              type={isMissing ? undefined : type}
              align={alignOf(column)}
              className={cn(column.className, visibilityOf(column))}
            >
              {content}
            </Cell>
          );
        })}
      </Row>

      {isUnfolded && more && (
        <RowCell colSpan={colSpan} className="bg-sunken/60 py-3">
          {/* No width of its own, so that it does not stretch the columns. */}
          <div className="grid w-0 min-w-full grid-cols-1 gap-3">
            <ListedPages value={undefined}>{more}</ListedPages>
          </div>
        </RowCell>
      )}
    </>
  );
});

function visibilityOf({ isWideOnly }: { isWideOnly?: boolean }): string | undefined {
  return isWideOnly ? 'max-sm:hidden' : undefined;
}

function totalOf<Item>({ total, value, format }: Column<Item>, rows: readonly Item[]): ReactNode {
  if (total !== 'sum') return total?.(rows);

  const sum = sumBy(rows, (row) => toNumber(value?.(row)));
  return formatNumber(sum, format);
}

function idOf(item: object): string {
  return 'id' in item && typeof item.id === 'string' ? item.id : '';
}
