import { Router } from '@core/router/router';
import { useService } from '@core/services/use-service';
import { PageCatalog } from '@features/shell/page-catalog/page-catalog';
import { Btn } from '@ui/buttons/btn';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';

/** Leads from a listed page to the hidden ones beside it, and from each of those to the others. */
export const RelatedPages = observer(function RelatedPages() {
  const { activePages, currentPage } = useService(PageCatalog);
  const { current, tree } = useService(Router);
  if (!currentPage?.link.to) return null;

  // On one record's page, "related" would be read as related to that record.
  const isWithinRecord =
    current?.node.paramNames.length !== tree.find(currentPage.link.to)?.paramNames.length;
  if (isWithinRecord) return null;

  const listedTitle = currentPage.beside ?? currentPage.title;
  const related = activePages.filter(
    (page) => page !== currentPage && (page.beside ?? page.title) === listedTitle,
  );
  if (related.length === 0) return null;

  const trigger = (
    <Btn variant="ghost" size="sm" iconEnd="chevron-down" aria-label="Related pages">
      Related
    </Btn>
  );

  return (
    <Menu trigger={trigger}>
      {related.map(({ id, icon, link, title }) => (
        <MenuItem key={id} icon={icon} link={link}>
          {title}
        </MenuItem>
      ))}
    </Menu>
  );
});
