import { type KeyboardEvent, useMemo, useRef, useState } from 'react';
import { isChoosable, nearestChoosable, type Row } from './option-rows';

const STEPS: Record<string, number> = { ArrowDown: 1, ArrowUp: -1, PageDown: 8, PageUp: -8 };

const TYPE_AHEAD_MS = 700;

/** The row that Enter would choose. It follows the arrow keys and the pointer, and returns to `home` with each search. */
export function useActiveRow(rows: readonly Row<unknown>[], searchText: string, home: number) {
  const [moved, setMoved] = useState<{ index: number; searchText: string } | null>(null);
  const [revealedByKey, setRevealedByKey] = useState(moved);
  const typed = useRef({ text: '', at: 0 });

  const index = nearestChoosable(rows, moved?.searchText === searchText ? moved.index : home, 1);

  // Only keys and searches scroll the list: the pointer is over a row that is in view already.
  const atHome = useMemo(() => ({ index: home, searchText }), [home, searchText]);
  const revealed = revealedByKey?.searchText === searchText ? revealedByKey : atHome;

  function jumpTo(target: number, direction: 1 | -1) {
    const move = { index: nearestChoosable(rows, target, direction), searchText };
    setMoved(move);
    setRevealedByKey(move);
  }

  function typeAhead({ key, timeStamp }: KeyboardEvent) {
    const text = (timeStamp - typed.current.at < TYPE_AHEAD_MS ? typed.current.text : '') + key.toLowerCase();
    typed.current = { text, at: timeStamp };

    const match = rows.findIndex(
      (row) => 'label' in row && isChoosable(row) && row.label.toLowerCase().startsWith(text),
    );
    if (match >= 0) jumpTo(match, 1);
  }

  function onKeyDown(event: KeyboardEvent) {
    const step = STEPS[event.key];
    const isInText = event.target instanceof HTMLInputElement;
    const movesCaret = isInText && searchText !== '';

    if (step) jumpTo(index + step, step > 0 ? 1 : -1);
    else if (event.key === 'Home' && !movesCaret) jumpTo(0, 1);
    else if (event.key === 'End' && !movesCaret) jumpTo(rows.length - 1, -1);
    else if (isCharacter(event) && !isInText) typeAhead(event);
    else return;

    event.preventDefault();
  }

  return { index, revealed, onKeyDown, pointAt: (row: number) => setMoved({ index: row, searchText }) };
}

export function isCharacter({ key, ctrlKey, metaKey, altKey }: KeyboardEvent): boolean {
  return key.length === 1 && key !== ' ' && !ctrlKey && !metaKey && !altKey;
}
