import { createContext, useCallback, useState } from 'react';
import { keysOf, withAllToggled, withSection } from './open-sections';

export interface CardSectionsOptions {
  /** The keys of the open sections, separated by commas. If this is a query parameter, a link opens the same sections. */
  openSections?: string | null;
  onSetOpenSections?: (openSections: string) => void;
  /** Keeps the titles of open sections in view, below the title bar. */
  hasStickyPanels?: boolean;
  /** Leaves out the button that opens or closes all sections, where the header needs its room. */
  hidesToggleAll?: boolean;
}

export function useCardSections({ openSections, onSetOpenSections, hasStickyPanels }: CardSectionsOptions) {
  const [allSections, setAllSections] = useState<readonly string[]>([]);

  // When the caller passes another list, that list replaces what the user has opened.
  const given = openSections ?? '';
  const [list, setList] = useState({ given, current: given });
  if (list.given !== given) setList({ given, current: given });

  const register = useCallback((key: string) => {
    setAllSections((keys) => (keys.includes(key) ? keys : [...keys, key]));
  }, []);

  function change(current: string) {
    setList({ given, current });
    onSetOpenSections?.(current);
  }

  return {
    hasStickyPanels,
    register,
    count: allSections.length,
    areAllOpen: list.current === allSections.join(','),
    isOpen: (key: string) => keysOf(list.current).includes(key),
    setOpen: (key: string, isOpen: boolean) => change(withSection(list.current, key, isOpen)),
    toggleSections: () => change(withAllToggled(list.current, allSections)),
  };
}

export const CardSections = createContext<ReturnType<typeof useCardSections> | null>(null);
