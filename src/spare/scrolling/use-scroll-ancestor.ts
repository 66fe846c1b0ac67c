import { useEffect, useRef } from 'react';

interface ScrollAncestorOptions {
  /** How many levels up the scrolling container is. Not needed if you give its `targetClass`. */
  level?: number;
  targetClass?: string;
  side?: 'top' | 'left';
  offset?: number;
}

function ancestorOf(element: Element | null, level: number): Element | null {
  return element && level > 0 ? ancestorOf(element.parentElement, level - 1) : element;
}

/** Returns a ref that scrolls a container to the parent of its element, such as the column for today. */
export function useScrollAncestor<T extends HTMLElement>({
  level = 2,
  targetClass,
  side = 'top',
  offset = 0,
}: ScrollAncestorOptions = {}) {
  const ref = useRef<T>(null);

  useEffect(() => {
    const parent = ref.current?.parentElement;
    if (!parent) return;

    const container = targetClass ? ref.current?.closest(`.${targetClass}`) : ancestorOf(ref.current, level);
    const position = (side === 'top' ? parent.offsetTop : parent.offsetLeft) + offset;

    container?.scrollTo({ [side]: position, behavior: 'smooth' });
  }, [level, targetClass, side, offset]);

  return ref;
}
