import { createContext, use } from 'react';
import type { LineupShow } from './lineup-show';

export const LineupShowContext = createContext<LineupShow | null>(null);

/** The data of the lineup page, for any panel on it. */
export function useLineupShow(): LineupShow {
  const show = use(LineupShowContext);
  if (!show) throw new Error('This view belongs on a lineup page');

  return show;
}
