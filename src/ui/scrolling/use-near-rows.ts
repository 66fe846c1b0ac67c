import { useService } from '@core/services/use-service';
import { useReducer, useState } from 'react';
import { Printing } from '../print/printing';

/** A list with no more rows than this is drawn as a whole. */
export const FIRST_ROWS = 50;

const ROWS_IN_GAP = 30;

/** Rows that have not been near the view yet. */
export class RowGap {
  readonly keys: string[] = [];

  constructor(
    private readonly whenFilled: (gap: RowGap) => void,
    /** How many rows come before the gap. */
    readonly place: number,
  ) {}

  get key(): string {
    return `gap-${this.keys[0] ?? ''}`;
  }

  readonly fill = (): void => this.whenFilled(this);
}

/**
 * Returns the rows of a list to draw: the first ones, those that `isDrawnFirst` accepts, and all that have been near the view.
 * `GapRow` fills the gaps between them. A row stays once it was drawn, so that text typed into it is not lost.
 */
export function useNearRows<Row>(
  rows: readonly Row[],
  keyOf: (row: Row) => string,
  isDrawnFirst?: (row: Row) => boolean,
): readonly (Row | RowGap)[] {
  const { isPrinting } = useService(Printing);
  const [drawn] = useState(() => new Set<string>());
  const [, redraw] = useReducer((count: number) => count + 1, 0);

  if (isPrinting) return rows;

  function fill(gap: RowGap) {
    for (const key of gap.keys) drawn.add(key);
    redraw();
  }

  const near: (Row | RowGap)[] = [];
  for (const [index, row] of rows.entries()) {
    const key = keyOf(row);
    if (index < FIRST_ROWS || isDrawnFirst?.(row)) drawn.add(key);

    if (drawn.has(key)) {
      near.push(row);
      continue;
    }

    let gap = near.at(-1);
    if (!(gap instanceof RowGap) || gap.keys.length === ROWS_IN_GAP)
      near.push((gap = new RowGap(fill, index)));
    gap.keys.push(key);
  }

  return near;
}
