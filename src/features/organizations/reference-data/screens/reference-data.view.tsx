import type { RouteName } from '@core/router/route-name';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { PageLayout } from '@ui/page/page-layout';
import { SHARED_LISTS } from '../shared-lists';

export function ReferenceDataView() {
  return (
    <PageLayout
      title="Reference Data"
      subtitle="The lists that all branches share"
      icon="book"
      width="narrow"
    >
      <List aria-label="Reference data" size="sm">
        {SHARED_LISTS.map(({ name, title, icon }) => (
          <ListItem key={name} title={title} icon={icon} link={{ to: `about.${name}` as RouteName }} />
        ))}
      </List>
    </PageLayout>
  );
}
