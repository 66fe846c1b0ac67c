import { useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';

/**
 * Returns a number that `read` measures around an element. It is 0 at first. It is measured again when the element, the page or
 * the window changes its size, and when `key` changes.
 */
export function useMeasure(read: (element: HTMLElement) => number, key?: unknown) {
  const [element, ref] = useState<HTMLElement | null>(null);
  const [value, setValue] = useState(0);

  const measure = useEffectEvent(() => {
    if (element) setValue(read(element));
  });

  // oxlint-disable-next-line react/set-state-in-effect -- layout can only be read after a render
  useLayoutEffect(() => measure(), [element, key]);

  useEffect(() => {
    if (!element) return undefined;

    const onResize = () => measure();
    const observer = new ResizeObserver(onResize);
    observer.observe(element);
    observer.observe(document.body);
    window.addEventListener('resize', onResize);

    return () => {
      observer.disconnect();
      window.removeEventListener('resize', onResize);
    };
  }, [element]);

  return [ref, value] as const;
}
