import { Router } from '@core/router/router';
import { useService } from '@core/services/use-service';
import { PageCatalog } from '@features/shell/page-catalog/page-catalog';
import { Btn } from '@ui/buttons/btn';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';

/** The "Related" menu of a page. It links to the hidden pages that belong with a listed page. */
export const RelatedPages = observer(function RelatedPages() {
  const { activePages, currentPage } = useService(PageCatalog);
  const { current, tree } = useService(Router);
  if (!currentPage?.link.to) return null;

  // On the page of a single record, users would expect records under "Related". So the menu is left out there.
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
