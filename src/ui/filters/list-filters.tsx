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
  /** The text of the button that opens the search screen. */
  searchLabel?: string;
  /** Called when the user has changed or removed a filter, with its name. The screen then has the new value. */
  onChangeParam?: (name: string) => void;
  /** Further controls at the end of the bar, such as a view switch or an export. */
  children?: ReactNode;
}

/**
 * The filter bar of a list. On paper, it says what the list covers. A phone shows only the search box and the filters in use, and
 * folds the others. It has no link to the search screen, because users would take that for the search box's button.
 */
export const ListFilters = observer(function ListFilters(props: Props) {
  const { screen, shownCount = 4, showSearchButton = true, searchLabel = 'Search', children } = props;
  const [isExpanded, setExpanded] = useState(false);

  // After the user has used a filter, it stays in the bar. Otherwise, it would disappear under the pointer when it is cleared.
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
  // If the first box fills a whole row, there is room for the button's text.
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
            onChangeParam={props.onChangeParam}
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
            query={screen.counterpartQuery}
            variant="ghost"
            // The filters apply at once, so this is no submit button. It opens a page with all filters.
            iconEnd="chevron-right"
            className="max-sm:hidden"
          >
            {searchLabel}
          </BtnLinkTo>
        )}
        {children}
      </div>
    </section>
  );
});
