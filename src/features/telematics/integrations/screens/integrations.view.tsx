import { useService } from '@core/services/use-service';
import { lookUp } from '@lib/values/objects';
import { Configuration } from '@platform/configuration/configuration';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BRANCH } from '@session/navigation/perspectives';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { PageLayout } from '@ui/page/page-layout';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { VENDORS } from '../vendors';

export const IntegrationsView = observer(function IntegrationsView() {
  const { vehicleMatchers } = useService(Configuration);
  const { branch } = useService(NavHierarchy);

  const isVehicleMatcherEnabled = (vendor: string) =>
    !!branch && !!lookUp(vehicleMatchers ?? {}, vendor)?.includes(branch.id);
  const open = Object.entries(VENDORS).filter(([key]) => isVehicleMatcherEnabled(key));

  return (
    <PageLayout title="Integrations" subtitle="Telematics and fleet services" icon="link">
      {open.length === 0 ? (
        <EmptyState
          icon="link"
          title="No services are connected"
          description="Once this branch is connected to a telematics service, its vehicles are matched here."
        />
      ) : (
        <List>
          {open.map(([key, { title, to, isWithoutRecords }]) => (
            <ListItem
              key={key}
              link={{ to }}
              title={title}
              subtitle={
                isWithoutRecords ? 'Its vehicles cannot be matched yet' : 'Match its records with your own'
              }
            />
          ))}
          <ListItem
            link={{ to: `${BRANCH}.integrations.site-events` }}
            title="Site Events"
            subtitle="What the trucks reported"
          />
        </List>
      )}
    </PageLayout>
  );
});
