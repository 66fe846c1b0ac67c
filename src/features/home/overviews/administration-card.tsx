import { useService } from '@core/services/use-service';
import { PageCatalog } from '@features/shell/page-catalog/page-catalog';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';

/** The administrators' main pages, and the way to the rest. */
export const AdministrationCard = observer(function AdministrationCard() {
  const mainPages = useService(PageCatalog)
    .pagesOf('admin')
    .filter((page) => page.isMain);

  return (
    <Card title="Administration">
      <List size="xs">
        {mainPages.map(({ id, title, icon, link }) => (
          <ListItem key={id} {...{ title, icon, link }} />
        ))}
        <ListItem title="All Admin Pages" icon="shield" link={{ to: 'browse.admin' }} />
      </List>
    </Card>
  );
});
