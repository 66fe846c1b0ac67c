import { Route } from '@core/router/route';
import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import type { Day } from '@lib/dates/day';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { WeekStepper } from '@ui/dates/week-stepper';
import { PageLayout } from '@ui/page/page-layout';
import { useState } from 'react';
import { UnavailabilityDialog } from '../unavailability-dialog';
import { OrganizationUnavailabilities } from './organization-unavailabilities';

export const CrewUnavailabilitiesView = routeView(Route, function CrewUnavailabilities({ route }) {
  const customerId = route.param('customer_id');
  const { today } = useService(NavHierarchy);
  const [day = today, setDay] = useState<Day>();
  const [isAdding, setIsAdding] = useState(false);
  const [version, setVersion] = useState(0);

  // Reloads after Cancel, too, because a refused save may have saved some of the people.
  function closeDialog() {
    setIsAdding(false);
    setVersion(version + 1);
  }

  return (
    <PageLayout
      title="Time Off"
      subtitle="When laborers and equipment cannot be scheduled"
      icon="calendar"
      toolbar={<WeekStepper value={day} onChange={setDay} />}
      actions={
        <Btn variant="primary" icon="plus" onClick={() => setIsAdding(true)}>
          Add Time Off
        </Btn>
      }
    >
      <OrganizationUnavailabilities organization={`Customer|${customerId}`} {...{ day, version }} />
      {isAdding && <UnavailabilityDialog {...{ customerId, day }} onClose={closeDialog} />}
    </PageLayout>
  );
});
