import { observer } from 'mobx-react-lite';
import { Children, isValidElement, type ReactNode } from 'react';
import { GapRow } from './gap-row';
import { RowGap, useNearRows } from './use-near-rows';

interface NearRowsProps {
  /** The number of columns, if this is in a table. */
  colSpan?: number;
  children: ReactNode;
}

/** Draws the rows of a list or a table when the user scrolls near them. A short list is drawn at once. */
export const NearRows = observer(function NearRows({ colSpan, children }: NearRowsProps) {
  const rows = useNearRows(Children.toArray(children), keyOf);

  return rows.map((row) =>
    row instanceof RowGap ? <GapRow key={row.key} gap={row} colSpan={colSpan} /> : row,
  );
});

function keyOf(row: ReactNode): string {
  return isValidElement(row) ? (row.key ?? '') : '';
}
