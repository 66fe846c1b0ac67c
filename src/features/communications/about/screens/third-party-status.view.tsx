import { useService } from '@core/services/use-service';
import { Configuration } from '@platform/configuration/configuration';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { OutsideLink } from '@ui/navigation/outside-link';
import { PageLayout } from '@ui/page/page-layout';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { THIRD_PARTY_SERVICES } from '../third-party-services';

export const ThirdPartyStatusView = observer(function ThirdPartyStatusView() {
  const configuration = useService(Configuration);
  const services = THIRD_PARTY_SERVICES.filter(({ isConfigured }) => isConfigured(configuration));

  return (
    <PageLayout
      title="Third Party Statuses"
      subtitle="Status of third party services"
      icon="chart-bar"
      width="narrow"
    >
      {services.length > 0 ? (
        <List aria-label="Third party services" isInset>
          {services.map(({ name, use, statusPage }) => (
            <ListItem
              key={name}
              title={name}
              subtitle={use}
              actions={<OutsideLink href={statusPage}>Status page</OutsideLink>}
            />
          ))}
        </List>
      ) : (
        <EmptyState
          icon="chart-bar"
          title="No third party services"
          description="This installation uses stand-ins of its own for maps, translations and error reports."
        />
      )}
    </PageLayout>
  );
});
