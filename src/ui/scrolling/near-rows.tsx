import { observer } from 'mobx-react-lite';
import { Children, isValidElement, type ReactNode } from 'react';
import { GapRow } from './gap-row';
import { RowGap, useNearRows } from './use-near-rows';

interface NearRowsProps {
  /** For a table, the number of its columns. */
  colSpan?: number;
  children: ReactNode;
}

/** The rows of a list or a table, which are drawn once they come near the view. A short list is drawn whole. */
export const NearRows = observer(function NearRows({ colSpan, children }: NearRowsProps) {
  const rows = useNearRows(Children.toArray(children), keyOf);

  return rows.map((row) =>
    row instanceof RowGap ? <GapRow key={row.key} gap={row} colSpan={colSpan} /> : row,
  );
});

function keyOf(row: ReactNode): string {
  return isValidElement(row) ? (row.key ?? '') : '';
}
