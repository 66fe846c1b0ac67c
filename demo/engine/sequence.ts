import type { Row } from '../database/row';

/** Puts a row among its siblings where its `sequence-position` asks, or else at its usual place. */
export function placeInSequence(row: Row, others: readonly Row[], usualIndex = others.length): void {
  const position = row.get('sequence-position');

  renumber(others.toSpliced(typeof position === 'number' ? Math.max(0, position) : usualIndex, 0, row));
}

/** A position is a request, and is cleared so that a later save does not repeat it. */
export function renumber(ordered: readonly Row[]): void {
  for (const [index, row] of ordered.entries())
    row.set({ 'sequence-index': index, 'sequence-position': null });
}
