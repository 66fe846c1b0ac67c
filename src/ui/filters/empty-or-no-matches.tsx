import { Btn } from '@ui/buttons/btn';
import type { EmptyStateProps } from '@ui/states/empty-state';
import type { FilteredScreen } from './filtered-screen';

/** The `empty` of a filtered list. While filters hide rows, it says so instead of "nothing yet". */
export function emptyOrNoMatches(screen: FilteredScreen, empty: EmptyStateProps): EmptyStateProps {
  if (!screen.isFiltered || screen.showsAll) return empty;

  return {
    icon: 'search',
    title: 'Nothing matches these filters',
    description: 'Loosen a filter, or start again.',
    action: <Btn onClick={screen.reset}>Reset filters</Btn>,
  };
}
