import type { LinkTarget } from '@core/router/link-target';
import { Router } from '@core/router/router';
import type { App } from '@core/services/app';
import { PageCatalog } from '@features/shell/page-catalog/page-catalog';
import { searchPages } from '@features/shell/page-catalog/page-option';
import type { ScopeName } from '@features/shell/page-catalog/scopes';
import { containsText } from '@lib/text/search';
import type { Maybe } from '@lib/values/presence';
import { CUSTOMER, MATERIAL_SUPPLIER } from '@session/navigation/perspectives';
import type { IconName } from '@ui/icons/icon-registry';

export interface QuickOption {
  title: string;
  link: LinkTarget;
}

/** A row of the grid. Its cells are the record's pages. A command has no cells. */
export interface QuickRow {
  key: string;
  /** The kind and the id of its record: ["customer", "12"]. */
  subject?: readonly [kind: string, id: string];
  title: string;
  subtitle?: Maybe<string>;
  icon: IconName;
  /** The record's own page. */
  link?: LinkTarget;
  scope?: ScopeName;
  /** More pages of a record that has no sidebar. */
  extraPages?: readonly QuickOption[];
  onSelect?: () => void;
}

const PLAN = `${CUSTOMER}.job-production-plans.show` as const;

/** The pages that a plan and a material site offer in addition to "Show". */
export const EXTRA_PAGES: Partial<Record<string, readonly QuickOption[]>> = {
  'job-production-plan': [
    { title: 'Incident', link: { to: `${PLAN}.incidents.new` } },
    { title: 'Broadcast', link: { to: `${PLAN}.broadcast-messages` } },
  ],
  'material-site': [
    {
      title: 'Plant Production Plan',
      link: { to: `${MATERIAL_SUPPLIER}.material-sites.show.plans` },
    },
  ],
};

/** The row's cells: the main pages, or with `filter` all of its pages that fit. */
export function optionsOf(app: App, row: QuickRow, filter?: string): QuickOption[] {
  const { link, scope, extraPages = [] } = row;
  if (!link) return [];

  const router = app.use(Router);
  const params = router.resolve(link)?.params;
  const pages = scope ? app.use(PageCatalog).pagesOf(scope, params ?? {}) : [];
  const shown = filter === undefined ? pages.filter(({ isMain }) => isMain) : searchPages(pages, filter);

  const own = [{ title: 'Show', link }, ...extraPages].filter(({ title }) =>
    containsText(title, filter ?? ''),
  );
  return [...own, ...shown]
    .map(({ title, link: { to, query } }) => ({ title, link: { to, query, params } }))
    .filter(({ link: { to } }) => to && router.hasScreen(to));
}
