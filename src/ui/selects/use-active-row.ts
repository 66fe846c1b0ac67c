import { type KeyboardEvent, useMemo, useRef, useState } from 'react';
import { isSameOptionValue } from './option';
import { isChoosable, nearestChoosable, type Row } from './option-rows';

const STEPS: Record<string, number> = { ArrowDown: 1, ArrowUp: -1, PageDown: 8, PageUp: -8 };

const TYPE_AHEAD_MS = 700;

/** Returns the first option whose label begins with the text, or else the first that contains it. Returns -1 if there is none. */
function rowNamed(rows: readonly Row<unknown>[], text: string): number {
  const labels = rows.map((row) => ('label' in row && isChoosable(row) ? row.label.toLowerCase() : ''));
  const wanted = text.toLowerCase();
  const first = labels.findIndex((label) => label.startsWith(wanted));

  return first >= 0 ? first : labels.findIndex((label) => label.includes(wanted));
}

interface Move {
  index: number;
  row: Row<unknown> | undefined;
  searchText: string;
}

/** Returns where the row is now. The list may have been refreshed since, for example with a driver whom a colleague has added. */
function presentIndexOf({ index, row }: Move, rows: readonly Row<unknown>[]): number {
  const isSame = (other: Row<unknown> | undefined) =>
    !!row && !!other && 'value' in row && 'value' in other && isSameOptionValue(row.value, other.value);
  const found = isSame(rows[index]) ? index : rows.findIndex(isSame);

  return found >= 0 ? found : index;
}

interface ActiveRowOptions {
  /** The key with which the user opened a list without a search field. */
  firstLetter?: string;
  /** False if the server searches. The rows then match a new text only after its response. */
  isSearchedHere: boolean;
}

/**
 * Returns the row that Enter would choose. It follows the arrow keys, typed letters and the pointer. Each search returns it to
 * `home`.
 */
export function useActiveRow(
  rows: readonly Row<unknown>[],
  searchText: string,
  home: number,
  { firstLetter = '', isSearchedHere }: ActiveRowOptions,
) {
  const [moved, setMoved] = useState<Move | null>(() => {
    const index = firstLetter ? rowNamed(rows, firstLetter) : -1;
    return index >= 0 ? { index, row: rows[index], searchText } : null;
  });
  const [movedByKey, setMovedByKey] = useState(moved);
  const [openedAt] = useState(() => performance.now());
  const typed = useRef({ text: firstLetter, at: openedAt });

  // The first match of a search stays highlighted, also if a refresh puts another one above it.
  const isNewSearch = isSearchedHere && searchText !== '' && moved?.searchText !== searchText;
  const firstMatch = isNewSearch ? nearestChoosable(rows, home, 1) : -1;
  if (firstMatch >= 0) jumpTo(firstMatch, 1);

  const indexAfter = (move: Move | null) =>
    move?.searchText === searchText ? presentIndexOf(move, rows) : home;
  const index = nearestChoosable(rows, indexAfter(moved), 1);

  // Only keys, searches and refreshes scroll the list. If the pointer is over a row, that row is in view already.
  const revealedIndex = indexAfter(movedByKey);
  const revealed = useMemo(
    () => ({ index: revealedIndex, movedByKey, searchText }),
    [revealedIndex, movedByKey, searchText],
  );

  function jumpTo(target: number, direction: 1 | -1) {
    const reached = nearestChoosable(rows, target, direction);
    const move = { index: reached, row: rows[reached], searchText };
    setMoved(move);
    setMovedByKey(move);
  }

  function typedSoFar(): string {
    return performance.now() - typed.current.at < TYPE_AHEAD_MS ? typed.current.text : '';
  }

  function typeAhead(key: string) {
    typed.current = { text: typedSoFar() + key, at: performance.now() };

    const match = rowNamed(rows, typed.current.text);
    if (match >= 0) jumpTo(match, 1);
  }

  function onKeyDown(event: KeyboardEvent) {
    const step = STEPS[event.key];
    const isInText = event.target instanceof HTMLInputElement;
    const movesCaret = isInText && searchText !== '';

    if (step) jumpTo(index + step, step > 0 ? 1 : -1);
    else if (event.key === 'Home' && !movesCaret) jumpTo(0, 1);
    else if (event.key === 'End' && !movesCaret) jumpTo(rows.length - 1, -1);
    else if (!isInText && (isCharacter(event) || event.key === ' ')) typeAhead(event.key);
    else return;

    event.preventDefault();
  }

  return {
    index,
    revealed,
    /** Whether the user has come to this row by typing or with the arrow keys. False again once the typed text is cleared. */
    isFound: searchText !== '' || movedByKey?.searchText === '',
    onKeyDown,
    /** If true, a space belongs to the typed name, and chooses nothing. */
    isTypingAhead: () => typedSoFar() !== '',
    pointAt: (target: number) => setMoved({ index: target, row: rows[target], searchText }),
  };
}

export function isCharacter({ key, ctrlKey, metaKey, altKey }: KeyboardEvent): boolean {
  return key.length === 1 && key !== ' ' && !ctrlKey && !metaKey && !altKey;
}
