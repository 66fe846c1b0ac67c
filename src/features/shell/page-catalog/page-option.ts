import type { LinkTarget } from '@core/router/link-target';
import type { SidebarEntry } from '@core/router/tree/mount';
import { fuzzySearch, inOneWord } from '@lib/text/search';
import type { IconName } from '@ui/icons/icon-registry';
import { PAGE_GROUPS, type PageGroup } from './sidebar-entry';

/** A sidebar entry, completed for one organization. */
export interface PageOption extends Pick<
  SidebarEntry,
  'isMain' | 'beside' | 'reportHeading' | 'altTitles' | 'inlineLabel' | 'query'
> {
  /** The key under which the page's uses are counted, such as "material-transactions". */
  id: string;
  title: string;
  group: PageGroup;
  /** Left out of its group in the sidebar, but found everywhere else. */
  isHidden: boolean;
  icon: IconName;
  link: LinkTarget;
}

export interface PageOptionGroup {
  name: PageGroup;
  pages: PageOption[];
}

/** The groups that have pages, in their fixed order. */
export function groupPages(pages: readonly PageOption[]): PageOptionGroup[] {
  return PAGE_GROUPS.map((name) => ({
    name,
    pages: pages.filter((page) => page.group === name),
  })).filter((group) => group.pages.length > 0);
}

/**
 * Finds the pages that have every word of the text in their titles or group. Spaces do not matter. A page with exactly this title
 * comes first.
 */
export function searchPages(
  pages: readonly PageOption[],
  text: string,
  otherTitle?: (title: string) => string,
): PageOption[] {
  const found = fuzzySearch(pages, text, [
    (page) => page.title.replaceAll(' ', ''),
    (page) => page.altTitles?.join(' '),
    (page) => otherTitle?.(page.title),
    'group',
  ]);
  const isNamed = ({ title }: PageOption) => inOneWord(title) === inOneWord(text);

  return [...found.filter(isNamed), ...found.filter((page) => !isNamed(page))];
}
