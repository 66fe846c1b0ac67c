import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { Router } from '@core/router/router';
import { ViewState } from '@core/views/view-state';
import { toggled } from '@lib/lists/membership';
import { clamp } from '@lib/numbers/arithmetic';
import { UiStorage } from '@platform/storage/ui-storage';
import { Sidebar } from '@session/layout/sidebar';
import { SessionUser } from '@session/user/session-user';
import { PageCatalog } from '@ui/sidebar/page-catalog';
import { groupPages, type PageOption, type PageOptionGroup, searchPages } from '@ui/sidebar/page-option';
import { PageUsage } from '@ui/sidebar/page-usage';
import { type Scope, type ScopeName, SCOPES } from '@ui/sidebar/scopes';
import type { KeyboardEvent } from 'react';

export class SidebarMenuState extends ViewState<{ scope: ScopeName }> {
  @tracked accessor searchText = '';
  @tracked accessor selectedIndex = 0;

  @cached get pages(): PageOption[] {
    return this.use(PageCatalog).pagesOf(this.props.scope);
  }

  get usage(): PageUsage | undefined {
    const { usageKey }: Scope = SCOPES[this.props.scope];

    return usageKey ? new PageUsage(this.use(UiStorage), usageKey) : undefined;
  }

  @cached get mostUsed(): PageOption[] {
    return this.usage?.mostUsed(this.pages) ?? [];
  }

  get groups(): PageOptionGroup[] {
    return groupPages([...this.mostUsed, ...this.pages]);
  }

  /** Nothing while there is no search. */
  get matches(): PageOption[] | undefined {
    return this.searchText.trim() ? searchPages(this.pages, this.searchText) : undefined;
  }

  /** Of several entries around the current route, the innermost. */
  @cached get currentId(): string | undefined {
    const router = this.use(Router);
    const { current } = router;

    return this.pages
      .filter(({ link: { to, query = {} } }) => {
        const hasQuery = Object.keys(query).every((key) => String(query[key]) === current?.query[key]);
        return hasQuery && to && router.isActive(to);
      })
      .toSorted((a, b) => specificityOf(b) - specificityOf(a))[0]?.id;
  }

  isCollapsed(group: string): boolean {
    return this.#collapsedGroups.includes(group);
  }

  toggleGroup(group: string): void {
    this.use(UiStorage).set(this.#collapsedPath, toggled(this.#collapsedGroups, group));
  }

  readonly setSearchText = (text: string): void => {
    this.searchText = text;
    this.selectedIndex = 0;
  };

  readonly navigate = (event: KeyboardEvent): void => {
    const { matches, selectedIndex } = this;
    if (!matches) return;

    const selected = matches[selectedIndex];
    const move = (step: number) =>
      (this.selectedIndex = clamp(selectedIndex + step, 0, Math.max(matches.length - 1, 0)));

    if (event.key === 'ArrowDown') move(1);
    else if (event.key === 'ArrowUp') move(-1);
    else if (event.key === 'Escape') this.setSearchText('');
    else if (event.key === 'Enter' && selected) this.#open(selected);
    else return;

    // Escape would also close the drawer.
    event.stopPropagation();
    event.preventDefault();
  };

  didChoose(page: PageOption): void {
    // A driver's few pages stay where they are.
    const isDriver = this.props.scope === 'trucker' && this.use(SessionUser).isOperationsMemberOfTrucker;
    if (!isDriver) this.usage?.trackUsage(page);

    this.setSearchText('');
    this.use(Sidebar).isDrawerOpen = false;
  }

  #open(page: PageOption): void {
    this.didChoose(page);
    this.use(Router).navigate(page.link);
  }

  get #collapsedPath(): string[] {
    return ['collapsedSidebarGroups', this.props.scope];
  }

  get #collapsedGroups(): string[] {
    return this.use(UiStorage).get(this.#collapsedPath) ?? [];
  }
}

function specificityOf({ link: { to, query = {} } }: PageOption): number {
  return (to?.split('.').length ?? 0) + Object.keys(query).length;
}
