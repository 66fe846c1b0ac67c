import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { FilterControl } from './filter-control';
import type { FilteredScreen } from './filtered-screen';

interface Props {
  screen: FilteredScreen;
  /** How many filters a wide screen shows before "More filters". Those in use always show. */
  shownCount?: number;
  showSearchButton?: boolean;
  /** At the far end: a view switch, an export. */
  children?: ReactNode;
}

/**
 * The filter bar of a list. On paper it says what the list covers. On a phone all but the search box and the filters
 * in use fold away, and the link to the search screen is left out: beside the box it would pass for its button.
 */
export const ListFilters = observer(function ListFilters(props: Props) {
  const { screen, shownCount = 4, showSearchButton = true, children } = props;
  const [isExpanded, setExpanded] = useState(false);

  // A filter stays once it has been used, so that clearing it does not pull it from under the pointer.
  const [used, setUsed] = useState<readonly string[]>([]);
  const newlyUsed = screen.searchParams.filter((name) => screen.isChanged(name) && !used.includes(name));
  if (newlyUsed.length > 0) setUsed([...used, ...newlyUsed]);

  const foldable = screen.searchParams.filter((name) => {
    const filter = screen.filters[name];
    return filter?.input && !filter.isSearch && !filter.isLeading;
  });
  const leading = screen.searchParams.filter(
    (name) => screen.filters[name]?.isSearch ?? screen.filters[name]?.isLeading,
  );
  // A box that has its row to itself leaves the button room for its words.
  const isBesideBox = leading.some((name) => !screen.filters[name]?.isWhole);
  const foldedOnPhone = foldable.filter((name) => !used.includes(name));
  const isAloneOnPhone = leading.length === 0 && used.length === 0;
  const folded = foldable.slice(shownCount).filter((name) => !used.includes(name));

  return (
    <section aria-label="Filters" className="flex w-full flex-wrap items-center gap-2">
      {screen.searchParams
        .filter((name) => isExpanded || !folded.includes(name))
        .map((name) => (
          <FilterControl
            key={name}
            {...{ screen, name }}
            place="bar"
            className={cn(!isExpanded && foldedOnPhone.includes(name) && 'max-sm:hidden')}
          />
        ))}

      {foldedOnPhone.length > 0 && (
        <Btn
          icon="filter"
          aria-expanded={isExpanded}
          className={cn(folded.length === 0 && 'sm:hidden')}
          onClick={() => setExpanded(!isExpanded)}
        >
          <span className={cn('first-letter:uppercase', isBesideBox && 'max-sm:sr-only')}>
            {isExpanded ? 'Fewer' : <span className={cn(isAloneOnPhone && 'max-sm:hidden')}>More</span>}{' '}
            filters
          </span>
        </Btn>
      )}

      {screen.isFiltered && (
        <Btn variant="ghost" className="max-sm:order-2" onClick={screen.reset}>
          Reset
        </Btn>
      )}

      <div
        className={cn(
          'flex items-center gap-2 empty:hidden sm:ml-auto print:hidden',
          !children && 'max-sm:hidden',
        )}
      >
        {showSearchButton && screen.searchRouteName && (
          <BtnLinkTo
            to={screen.searchRouteName}
            query={screen.query}
            variant="ghost"
            // The boxes apply at once. This only leads to a page with all of them.
            iconEnd="chevron-right"
            className="max-sm:hidden"
          >
            Search
          </BtnLinkTo>
        )}
        {children}
      </div>
    </section>
  );
});
