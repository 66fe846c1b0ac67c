import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import type { Day } from '@lib/dates/day';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { WeekStepper } from '@ui/dates/week-stepper';
import { PageLayout } from '@ui/page/page-layout';
import { useState } from 'react';
import { UnavailabilityDialog } from '../unavailability-dialog';
import { CrewUnavailabilitiesRoute } from './crew-unavailabilities.route';
import { OrganizationUnavailabilities } from './organization-unavailabilities';

const TYPES = [
  { value: 'user', label: 'Laborers' },
  { value: 'equipment', label: 'Equipment' },
] as const;

export const CrewUnavailabilitiesView = routeView(CrewUnavailabilitiesRoute, ({ route, screen }) => {
  const customerId = route.param('customer_id');
  const { today } = useService(NavHierarchy);
  const resourceType = TYPES.find(({ value }) => value === screen.resourceType)?.value;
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
      toolbar={
        <>
          <WeekStepper value={day} onChange={setDay} />
          <BtnGrp
            aria-label="Who or what is away"
            options={TYPES}
            enableUnselection
            selected={resourceType}
            onSelect={(type: string | null) => (screen.resourceType = type ?? '')}
          />
        </>
      }
      actions={
        <Btn variant="primary" icon="plus" onClick={() => setIsAdding(true)}>
          Add Time Off
        </Btn>
      }
    >
      <OrganizationUnavailabilities
        organization={`Customer|${customerId}`}
        {...{ resourceType, day, version }}
      />
      {isAdding && <UnavailabilityDialog {...{ customerId, day }} onClose={closeDialog} />}
    </PageLayout>
  );
});
