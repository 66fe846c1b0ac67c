import { Service } from '@core/services/service';
import { MembershipOrgGroups } from '@features/shell/page-catalog/membership-org-groups';
import { PageCatalog } from '@features/shell/page-catalog/page-catalog';
import { type PageOption, searchPages } from '@features/shell/page-catalog/page-option';
import { PageUsage } from '@features/shell/page-catalog/page-usage';
import { type Scope, SCOPES } from '@features/shell/page-catalog/scopes';
import { uniqBy } from '@lib/lists/uniq';
import { containsText } from '@lib/text/search';
import { UiStorage } from '@platform/storage/ui-storage';
import { GoogleTranslate } from '@platform/translation/google-translate';
import { TitleBar } from '@session/layout/title-bar';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { MenuRow } from '../menu-row';
import { Shortcuts } from '../shortcuts';

/** The pages of the organization or record in view, and those that the user keeps. */
export class PagesHere extends Service {
  readonly #catalog = this.use(PageCatalog);

  current(text: string): MenuRow[] {
    const { currentPage } = this.#catalog;
    return currentPage && !text ? [this.#row(currentPage, 'Current Page')] : [];
  }

  shortcuts(text: string): MenuRow[] {
    return this.use(Shortcuts)
      .list.filter(({ title, subtitle }) => containsText(`${title} ${subtitle}`, text))
      .map((shortcut) => ({
        ...shortcut,
        key: `shortcut-${shortcut.title}-${shortcut.subtitle}`,
        group: 'Shortcuts',
        icon: shortcut.icon ?? 'star',
        shortcut,
      }));
  }

  /** Returns the pages that match the text. Without a text, the page about today and the most used pages, or else the main ones. */
  matching(text: string): MenuRow[] {
    const { activePages, activeScope } = this.#catalog;
    const options = `${this.#organization} Options`;
    if (text)
      return searchPages(activePages, text, this.use(GoogleTranslate).otherTitle).map((page) =>
        this.#row(page, options),
      );

    const { usageKey }: Scope = SCOPES[activeScope];
    const mostUsed = usageKey ? new PageUsage(this.use(UiStorage), usageKey).mostUsed(activePages) : [];
    const today = activePages.filter(({ title }) => containsText(title, 'today')).slice(0, 1);
    const usual = mostUsed.length > 0 ? mostUsed : activePages.filter((page) => page.isMain);

    return uniqBy([...today, ...usual], 'id').map((page) =>
      this.#row(page, mostUsed.length > 0 ? 'Most Used' : options),
    );
  }

  /** The organization's or the record's own name, which tells one shortcut from another. */
  get #organization(): string {
    const scope = this.#catalog.activeScope;
    const { route, label }: Scope = SCOPES[scope];
    const name = this.use(TitleBar).trail.find(({ link }) => link.to === route)?.label ?? label;
    const branchName = this.use(NavHierarchy).branch?.companyName;

    return this.use(MembershipOrgGroups).distinctNameOf({ name, scope, branchName });
  }

  #row({ id, title, icon, link }: PageOption, group: string): MenuRow {
    const shortcut = { title, subtitle: this.#organization, icon, link };

    return { ...shortcut, key: `here-${id}`, group, shortcut };
  }
}
