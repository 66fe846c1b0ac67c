import type { Row } from '../database/row';

/** Moves a row to its `sequence-position` among its siblings, or to its usual place. */
export function placeInSequence(row: Row, others: readonly Row[], usualIndex = others.length): void {
  const position = row.get('sequence-position');

  renumber(others.toSpliced(typeof position === 'number' ? Math.max(0, position) : usualIndex, 0, row));
}

/** Numbers the rows, and clears the positions that they asked for. Otherwise a later save would move them again. */
export function renumber(ordered: readonly Row[]): void {
  for (const [index, row] of ordered.entries())
    row.set({ 'sequence-index': index, 'sequence-position': null });
}
