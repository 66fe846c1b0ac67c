import { useService } from '@core/services/use-service';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { PageCatalog } from '@ui/sidebar/page-catalog';
import { groupPages, type PageOption } from '@ui/sidebar/page-option';
import type { ScopeName } from '@ui/sidebar/scopes';
import { observer } from 'mobx-react-lite';

const MAX_COLUMNS = 3;

interface PageDirectoryProps {
  scope: ScopeName;
  only?: (page: PageOption) => boolean;
}

/** All pages of a scope at a glance. On a phone, where the sidebar is folded away, this is the menu. */
export const PageDirectory = observer(function PageDirectory({ scope, only }: PageDirectoryProps) {
  const pages = useService(PageCatalog)
    .pagesOf(scope)
    .filter((page) => page.id !== 'overview' && (only?.(page) ?? true));

  if (pages.length === 0) return null;

  const groups = groupPages(pages);

  // No more columns than groups, so that a few cards fill the width as the rest of the page does.
  return (
    <div
      className="columns-[16rem] gap-4 space-y-4"
      style={{ columnCount: Math.min(groups.length, MAX_COLUMNS) }}
    >
      {groups.map((group) => (
        <Card key={group.name} title={group.name || 'General'} className="break-inside-avoid">
          <List size="xs">
            {group.pages.map(({ id, title, icon, link }) => (
              <ListItem key={id} {...{ title, icon, link }} />
            ))}
          </List>
        </Card>
      ))}
    </div>
  );
});
