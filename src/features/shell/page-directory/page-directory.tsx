import { useService } from '@core/services/use-service';
import { PageCatalog } from '@features/shell/page-catalog/page-catalog';
import { groupPages, type PageOption } from '@features/shell/page-catalog/page-option';
import type { ScopeName } from '@features/shell/page-catalog/scopes';
import { REPORT_HEADINGS } from '@features/shell/page-catalog/sidebar-entry';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { EmptyState, type EmptyStateProps } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';

const MAX_COLUMNS = 3;

interface PageDirectoryProps {
  scope: ScopeName;
  only?: (page: PageOption) => boolean;
  /** Shown when the user may see none of the pages. */
  empty?: EmptyStateProps;
}

/** All pages of a scope at a glance, the hidden ones too. On a phone, where the sidebar is folded away, this is the menu. */
export const PageDirectory = observer(function PageDirectory({ scope, only, empty }: PageDirectoryProps) {
  const pages = useService(PageCatalog)
    .pagesOf(scope)
    .filter((page) => page.id !== 'overview' && (only?.(page) ?? true));

  if (pages.length === 0) return empty ? <EmptyState {...empty} /> : null;

  const cards = cardsOf(pages);

  // No more columns than cards, so that a few fill the width as the rest of the page does.
  return (
    <nav
      aria-label="Page directory"
      className="columns-[16rem] gap-4 space-y-4"
      style={{ columnCount: Math.min(cards.length, MAX_COLUMNS) }}
    >
      {cards.map((card) => (
        <Card key={card.title} title={card.title} className="break-inside-avoid">
          <List size="xs">
            {card.pages.map(({ id, title, icon, link }) => (
              <ListItem key={id} {...{ title, icon, link }} />
            ))}
          </List>
        </Card>
      ))}
    </nav>
  );
});

/** Returns a card for each group. There are many reports, so they have a card for each heading. */
function cardsOf(pages: readonly PageOption[]): { title: string; pages: PageOption[] }[] {
  return groupPages(pages)
    .flatMap((group) =>
      [undefined, ...REPORT_HEADINGS].map((heading) => ({
        title: heading ? `${heading} Reports` : group.name || 'General',
        pages: group.pages.filter((page) => page.reportHeading === heading),
      })),
    )
    .filter((card) => card.pages.length > 0);
}
