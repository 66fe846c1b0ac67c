import { useViewState } from '@core/views/use-view-state';
import type { PageOptionGroup } from '@features/shell/page-catalog/page-option';
import type { ScopeName } from '@features/shell/page-catalog/scopes';
import { Btn } from '@ui/buttons/btn';
import { Icon } from '@ui/icons/icon';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { OwnOrganizations } from './own-organizations';
import { SidebarMenuState } from './sidebar-menu-state';
import { SidebarPage } from './sidebar-page';

/** The sidebar has a search field from this number of pages on, or if it hides some. */
const SEARCH_FROM = 7;

/** The pages of the organization in view: grouped, searchable, and with the user's favourites near the top. */
export const SidebarMenu = observer(function SidebarMenu({ scope }: { scope: ScopeName }) {
  const menu = useViewState(SidebarMenuState, { scope });
  const { matches } = menu;

  return (
    <>
      {(menu.pages.length >= SEARCH_FROM || menu.listed.length < menu.pages.length) && (
        <label className="mx-2 mb-1 flex h-8 shrink-0 items-center gap-2.5 rounded-control bg-sunken px-2 text-ink-subtle -outline-offset-1 focus-within:outline-2 focus-within:outline-accent-ink touch:h-11">
          <Icon name="search" />
          <input
            type="search"
            aria-label="Find a page"
            placeholder="Find a page"
            autoComplete="off"
            className="min-w-0 grow text-[0.8125rem] text-ink outline-none touch:text-base [&::-webkit-search-cancel-button]:hidden"
            value={menu.searchText}
            onChange={(event) => menu.setSearchText(event.target.value)}
            onKeyDown={menu.navigate}
          />
        </label>
      )}

      <nav
        aria-label="Pages"
        className="flex min-h-0 grow flex-col gap-3 overflow-y-auto overscroll-contain px-2 pt-1 pb-4 text-[0.8125rem] [scrollbar-width:thin] touch:text-sm"
      >
        {matches ? (
          <ul className="space-y-px">
            {matches.map((page, index) => (
              <SidebarPage key={page.id} menu={menu} page={page} isSelected={index === menu.selectedIndex} />
            ))}
            {matches.length === 0 && (
              <li className="grid justify-items-start gap-2 px-2 py-2 text-ink-subtle">
                No page matches.
                <Btn size="sm" icon="search" onClick={menu.searchEverywhere}>
                  Search Everywhere
                </Btn>
              </li>
            )}
          </ul>
        ) : (
          menu.groups.map((group) => <Group key={group.name} menu={menu} group={group} />)
        )}

        {scope === 'home' && !matches && <OwnOrganizations />}
      </nav>
    </>
  );
});

const Group = observer(function Group({ menu, group }: { menu: SidebarMenuState; group: PageOptionGroup }) {
  const { name } = group;
  const isFolded = menu.isFolded(name);

  // If a group is folded, only the current page shows.
  const pages = group.pages.filter((page) => !isFolded || page.id === menu.currentId);

  return (
    <div className="group/pages">
      {name && (
        <div className="flex items-center text-xs font-medium text-ink-subtle">
          <button
            type="button"
            aria-expanded={!isFolded}
            className="flex h-7 grow cursor-pointer items-center gap-1 rounded-md px-2 focus-inset hover:text-ink touch:h-11"
            onClick={() => menu.toggleGroup(name)}
          >
            {name}
            <Icon
              name="chevron-down"
              size="xs"
              className={cn('transition-transform', isFolded && '-rotate-90')}
            />
          </button>

          {name === 'Most Used' && (
            <button
              type="button"
              aria-label="Reset Most Used"
              className="h-7 cursor-pointer rounded-md px-2 opacity-0 focus-inset group-hover/pages:opacity-100 hover:text-ink focus-visible:opacity-100 touch:h-11 touch:opacity-100"
              onClick={() => menu.usage?.resetUsage()}
            >
              Reset
            </button>
          )}
        </div>
      )}

      <ul aria-label={name || undefined} className="space-y-px">
        {pages.map((page) => (
          <SidebarPage key={page.id} menu={menu} page={page} />
        ))}
      </ul>
    </div>
  );
});
