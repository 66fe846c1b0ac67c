import { type UIEvent, useLayoutEffect, useRef, useState } from 'react';

/** The greatest height of an open list, in pixels. */
export const LIST_HEIGHT = 300;

const SPARE_ROWS = 4;

/**
 * Draws only the rows in view, so that thousands of rows are as fast as a dozen. React Aria's own virtual list still builds a
 * node for every item. If `revealed` is a new object, its row is scrolled into view.
 */
export function useDrawnRows(rowCount: number, rowHeight: number, revealed: { index: number }) {
  const ref = useRef<HTMLDivElement>(null);
  const rowsInView = Math.ceil(LIST_HEIGHT / rowHeight);
  const [topRow, setTopRow] = useState(Math.max(0, revealed.index - rowsInView + 1));

  useLayoutEffect(() => {
    const list = ref.current;
    if (!list || revealed.index < 0) return;

    // Leave room for one more row above, because the first option of a group has a heading.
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
