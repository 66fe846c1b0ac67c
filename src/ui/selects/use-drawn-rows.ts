import { type UIEvent, useLayoutEffect, useRef, useState } from 'react';

/** The most that an open list shows at once. */
export const LIST_HEIGHT = 300;

const SPARE_ROWS = 4;

/**
 * Draws only the rows in view, so that a list of thousands costs what one of a dozen does. (React Aria's virtual
 * list still builds a node for every item.) The row `revealed` is scrolled into view whenever it is a new object.
 */
export function useDrawnRows(rowCount: number, rowHeight: number, revealed: { index: number }) {
  const ref = useRef<HTMLDivElement>(null);
  const rowsInView = Math.ceil(LIST_HEIGHT / rowHeight);
  const [topRow, setTopRow] = useState(Math.max(0, revealed.index - rowsInView + 1));

  useLayoutEffect(() => {
    const list = ref.current;
    if (!list || revealed.index < 0) return;

    // The first option of a group brings its heading along.
    const top = (revealed.index - 1) * rowHeight;
    const bottom = (revealed.index + 1) * rowHeight - (list.clientHeight || LIST_HEIGHT);
    const scrollTop = Math.max(0, bottom, Math.min(list.scrollTop, top));

    list.scrollTop = scrollTop;
    setTopRow(Math.floor(scrollTop / rowHeight));
  }, [revealed, rowHeight]);

  const firstInView = Math.min(topRow, Math.max(0, rowCount - rowsInView));

  return {
    ref,
    onScroll: (event: UIEvent) => setTopRow(Math.floor(event.currentTarget.scrollTop / rowHeight)),
    start: Math.max(0, firstInView - SPARE_ROWS),
    end: Math.min(rowCount, firstInView + rowsInView + SPARE_ROWS),
  };
}
