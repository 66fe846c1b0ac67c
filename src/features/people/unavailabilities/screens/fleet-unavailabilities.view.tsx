import { Route } from '@core/router/route';
import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import type { Day } from '@lib/dates/day';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { WeekStepper } from '@ui/dates/week-stepper';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { resourceName } from '../resource';
import { ResourceUnavailabilities } from '../resource-unavailabilities';
import { OrganizationUnavailabilities } from './organization-unavailabilities';
import { type FleetChoice, ResourceTypeSelector } from './resource-type-selector';

export const FleetUnavailabilitiesView = routeView(Route, function FleetUnavailabilities({ route }) {
  const truckerId = route.param('trucker_id');
  const { today } = useService(NavHierarchy);
  const [day = today, setDay] = useState<Day>();
  const [choice, setChoice] = useState<FleetChoice>({ type: 'user', id: null });

  return (
    <PageLayout
      title="Time Off"
      subtitle="When drivers are away and trucks out of service. Choose one to add to it."
      icon="calendar"
      toolbar={
        <div className="flex w-full flex-wrap items-center justify-between gap-3">
          <ResourceTypeSelector truckerId={truckerId} value={choice} onChange={setChoice} />
          {!choice.id && <WeekStepper value={day} onChange={setDay} />}
        </div>
      }
    >
      {choice.id ? (
        <OfResource key={`${choice.type}/${choice.id}`} type={choice.type} id={choice.id} />
      ) : (
        <OrganizationUnavailabilities organization={`Trucker|${truckerId}`} day={day} />
      )}
    </PageLayout>
  );
});

const OfResource = observer(function OfResource({ type, id }: FleetChoice & { id: string }) {
  const store = useService(Store);

  const loading = useComputedTask(id, () =>
    store.find(type, id, {
      reload: true,
      include: 'resource-unavailabilities,resource-unavailabilities.created-by',
      meta: { resource_unavailabilities: 'version_changes' },
    }),
  );

  return (
    <Loaded from={loading}>
      {(resource) => (
        <ResourceUnavailabilities
          resource={resource}
          title={resourceName(resource)}
          linksToResource
          // Loads the list again, because only the list says who changed an absence.
          afterSave={loading.retry}
        />
      )}
    </Loaded>
  );
});
