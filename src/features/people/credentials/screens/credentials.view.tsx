import { routeView } from '@core/router/route-view';
import { Tabs } from '@ui/navigation/tabs';
import { PageLayout } from '@ui/page/page-layout';
import { ReferenceCard } from '@ui/reference-lists/reference-card';
import { referenceLinks } from '@ui/reference-lists/reference-links';
import { credentialTypes } from '../credential-types';
import { CredentialsGrid } from '../grid/credentials-grid';
import { CredentialsRoute } from './credentials.route';

const TABS = [
  { id: 'credentials', label: 'Credentials' },
  { id: 'types', label: 'Types' },
] as const;

export const CredentialsView = routeView(CredentialsRoute, ({ route, screen }) => (
  <PageLayout title="Credential Types" subtitle={credentialTypes.about} icon="id-card" width="full">
    <Tabs aria-label="View" tabs={TABS} selected={screen.tab} onSelect={(tab) => (screen.tab = tab)}>
      {screen.tab === 'types' ? (
        <ReferenceCard list={credentialTypes} links={referenceLinks(route)} />
      ) : (
        <CredentialsGrid
          customerId={route.param('customer_id')}
          filters={screen}
          selectedCredential={screen.selectedCredential}
          onSelect={(id) => (screen.selectedCredential = id)}
        />
      )}
    </Tabs>
  </PageLayout>
));
