import { InViewportTrigger } from '@ui/scrolling/in-viewport-trigger';
import { type ReactNode, useState } from 'react';

const ROWS_AT_A_TIME = 50;

/**
 * Shows only the first rows of a long list that is loaded already. Place `more` after them: it adds rows as it scrolls into view.
 */
export function useGrowingList<Item>(items: readonly Item[]): { shown: readonly Item[]; more: ReactNode } {
  const [count, setCount] = useState(ROWS_AT_A_TIME);

  return {
    shown: items.slice(0, count),
    more: items.length > count && (
      <InViewportTrigger key={count} onEnter={() => setCount(count + ROWS_AT_A_TIME)} />
    ),
  };
}
