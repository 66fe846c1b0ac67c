import type { RouteName } from '@core/router/route-name';
import { Card } from '@ui/cards/card';
import { CardsContainer } from '@ui/cards/cards-container';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { PageLayout } from '@ui/page/page-layout';
import { SHARED_LISTS } from '../shared-lists';

export function ReferenceDataView() {
  return (
    <PageLayout title="Help" icon="book" width="narrow">
      <CardsContainer>
        <Card title="Reference Data" subtitle="The lists that all branches share">
          <List aria-label="Reference data" size="sm">
            {SHARED_LISTS.map(({ name, title, icon }) => (
              <ListItem key={name} title={title} icon={icon} link={{ to: `about.${name}` as RouteName }} />
            ))}
          </List>
        </Card>

        <Card title="This Device">
          <List aria-label="This device" size="sm">
            <ListItem
              title="Enable Location"
              icon="location-arrow"
              link={{ to: 'about.enable-location-tracking' }}
            />
          </List>
        </Card>
      </CardsContainer>
    </PageLayout>
  );
}
