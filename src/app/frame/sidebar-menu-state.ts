import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { Router } from '@core/router/router';
import { ViewState } from '@core/views/view-state';
import { FastMenu } from '@features/shell/fast-menu/fast-menu';
import { PageCatalog } from '@features/shell/page-catalog/page-catalog';
import {
  groupPages,
  type PageOption,
  type PageOptionGroup,
  searchPages,
} from '@features/shell/page-catalog/page-option';
import { PageUsage } from '@features/shell/page-catalog/page-usage';
import { type Scope, type ScopeName, SCOPES } from '@features/shell/page-catalog/scopes';
import type { PageGroup } from '@features/shell/page-catalog/sidebar-entry';
import { clamp } from '@lib/numbers/arithmetic';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { UiStorage } from '@platform/storage/ui-storage';
import { GoogleTranslate } from '@platform/translation/google-translate';
import { Sidebar } from '@session/layout/sidebar';
import { SessionUser } from '@session/user/session-user';
import type { KeyboardEvent } from 'react';

/** If a sidebar has more entries than this, only the groups for the daily work start open. */
const MOST_ENTRIES_UNFOLDED = 16;
const OPEN_GROUPS: readonly PageGroup[] = ['', 'Most Used', 'Planning', 'Activity', 'Options'];

export class SidebarMenuState extends ViewState<{ scope: ScopeName }> {
  @tracked accessor searchText = '';
  @tracked accessor selectedIndex = 0;

  @cached get pages(): PageOption[] {
    return this.use(PageCatalog).pagesOf(this.props.scope);
  }

  @cached get listed(): PageOption[] {
    return this.pages.filter((page) => !page.isHidden);
  }

  get usage(): PageUsage | undefined {
    const { usageKey } = this.#scope;

    return usageKey ? new PageUsage(this.use(UiStorage), usageKey) : undefined;
  }

  get hasMostUsed(): boolean {
    return !!this.usage && !this.#scope.hidesMostUsed;
  }

  @cached get mostUsed(): PageOption[] {
    return this.hasMostUsed ? (this.usage?.mostUsed(this.pages) ?? []) : [];
  }

  /** The sidebar's groups with their pages. A hidden page is listed only while it is open. */
  get groups(): PageOptionGroup[] {
    const listed = this.pages.filter((page) => !page.isHidden || page.id === this.currentId);

    return groupPages([...this.mostUsed, ...listed]);
  }

  /** Undefined while the user is not searching. */
  get matches(): PageOption[] | undefined {
    const { otherTitle } = this.use(GoogleTranslate);
    return this.searchText.trim() ? searchPages(this.pages, this.searchText, otherTitle) : undefined;
  }

  get currentId(): string | undefined {
    return this.use(PageCatalog).markedPage?.id;
  }

  isFolded(group: PageGroup): boolean {
    const chosen = this.use(UiStorage).get<boolean>(this.#foldedPath(group));

    return chosen ?? (this.listed.length > MOST_ENTRIES_UNFOLDED && !OPEN_GROUPS.includes(group));
  }

  toggleGroup(group: PageGroup): void {
    this.use(UiStorage).set(this.#foldedPath(group), !this.isFolded(group));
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
    else if (event.key === 'Enter') this.searchEverywhere();
    else return;

    // Otherwise, Escape would also close the drawer.
    event.stopPropagation();
    event.preventDefault();
  };

  /** Searches for the text in the fast menu. It also finds other organizations' pages, companies, people and plans. */
  readonly searchEverywhere = (): void => {
    const text = this.searchText.trim();

    this.setSearchText('');
    this.use(Sidebar).isDrawerOpen = false;
    this.use(FastMenu).open(text);
  };

  didChoose(page: PageOption): void {
    // Drivers have only a few pages, so theirs are not sorted by use.
    const isDriver = this.props.scope === 'trucker' && this.use(SessionUser).isOperationsMemberOfTrucker;
    if (!isDriver) this.usage?.trackUsage(page);

    this.setSearchText('');
    this.use(Sidebar).isDrawerOpen = false;

    // Users press the entry of the open page to see what is new.
    const router = this.use(Router);
    const isOpen = router.resolve(page.link)?.address === router.current?.address;
    if (!isOpen || !this.use(UnsavedWork).isEmpty) return;

    router.refresh();
    this.use(Sidebar).reopenCount += 1;
  }

  get #scope(): Scope {
    return SCOPES[this.props.scope];
  }

  #open(page: PageOption): void {
    this.didChoose(page);
    this.use(Router).navigate(page.link);
  }

  #foldedPath(group: PageGroup): string[] {
    return ['foldedSidebarGroups', this.props.scope, group];
  }
}
