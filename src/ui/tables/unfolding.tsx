import { Btn } from '@ui/buttons/btn';
import { Description, DescriptionList } from '@ui/text/description-list';
import type { ReactNode } from 'react';
import { type Column, keyOf } from './column';
import { Cell, HeaderCell, RowCell } from './table-parts';

const UNFOLD_CELL = 'w-px py-0 pr-0 first:pl-2 touch:first:pl-0';

export function visibilityOf({ isWideOnly }: { isWideOnly?: boolean }): string | undefined {
  return isWideOnly ? 'max-sm:hidden' : undefined;
}

export function UnfoldHeader() {
  return (
    <HeaderCell ignoreInDocExport className={UNFOLD_CELL}>
      <span className="sr-only">Details</span>
    </HeaderCell>
  );
}

interface UnfoldCellProps {
  /** The label of the button. Without one, the row has nothing to unfold. */
  label: string | false;
  isUnfolded: boolean;
  onToggle: () => void;
}

export function UnfoldCell({ label, isUnfolded, onToggle }: UnfoldCellProps) {
  return (
    <Cell className={UNFOLD_CELL}>
      {label && (
        <Btn
          variant="ghost"
          size="xs"
          icon={isUnfolded ? 'chevron-down' : 'chevron-right'}
          aria-label={label}
          aria-expanded={isUnfolded}
          tooltip=""
          // On a touch screen, the button also covers the margin of the next cell. So it is easy to press, and takes less room.
          className="align-middle aria-expanded:bg-transparent touch:-mr-3"
          onClick={onToggle}
        />
      )}
    </Cell>
  );
}

interface UnfoldedRowProps {
  /** The name of the row to which the details belong. An export needs it for the tables in them. */
  detailsOf?: string;
  colSpan: number;
  children: ReactNode;
}

/** Shows the details under a row. It has no width of its own, so that it does not stretch the columns. */
export function UnfoldedRow({ detailsOf, colSpan, children }: UnfoldedRowProps) {
  return (
    <RowCell data-details-of={detailsOf} colSpan={colSpan} className="bg-sunken/60 py-3">
      <div className="grid w-0 min-w-full grid-cols-1 gap-3">{children}</div>
    </RowCell>
  );
}

interface LeftOutColumnsProps<Item> {
  columns: readonly Column<Item>[];
  contentOf: (column: Column<Item>) => ReactNode;
}

/** The columns for which a phone has no room, as labels and values. */
export function LeftOutColumns<Item>({ columns, contentOf }: LeftOutColumnsProps<Item>) {
  if (columns.length === 0) return null;

  return (
    <DescriptionList>
      {columns.map((column) => (
        <Description key={keyOf(column)} label={column.header}>
          {contentOf(column)}
        </Description>
      ))}
    </DescriptionList>
  );
}
