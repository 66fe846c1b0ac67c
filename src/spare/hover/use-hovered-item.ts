import { useEffect, useRef, useState } from 'react';

const REST_MS = 100;
const LEAVING_MS = 300;

/**
 * Knows on which item of a list the pointer rests. It ignores items that the pointer only crosses. After the pointer has left, the
 * item stays for a moment, so that the user can reach what shows beside it.
 */
export function useHoveredItem<Item extends object>() {
  const [hovered, setHovered] = useState<Item | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  useEffect(() => () => clearTimeout(timer.current), []);

  function changeAfter(ms: number, item: Item | null) {
    clearTimeout(timer.current);
    timer.current = setTimeout(setHovered, ms, item);
  }

  return {
    hovered,
    mouseOver: (item: Item) => changeAfter(REST_MS, item),
    mouseOut: () => changeAfter(LEAVING_MS, null),
  };
}
