import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import type { Day } from '@lib/dates/day';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { WeekStepper } from '@ui/dates/week-stepper';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { useState } from 'react';
import type { ResourceType } from '../resource';
import { BranchUnavailabilitiesRoute } from './branch-unavailabilities.route';
import { OrganizationUnavailabilities } from './organization-unavailabilities';

const KINDS: readonly { value: ResourceType; label: string }[] = [
  { value: 'user', label: 'People' },
  { value: 'tractor', label: 'Tractors' },
  { value: 'trailer', label: 'Trailers' },
  { value: 'equipment', label: 'Equipment' },
];

/** Shows who and what is away in the whole branch: at its truckers, at its customers, and its own equipment. */
export const BranchUnavailabilitiesView = routeView(
  BranchUnavailabilitiesRoute,
  ({ screen, modelTask: organizations }) => {
    const { today } = useService(NavHierarchy);
    const [day = today, setDay] = useState<Day>();
    const resourceType = KINDS.find(({ value }) => value === screen.resourceType)?.value;

    return (
      <PageLayout
        title="Time Off"
        subtitle="Who and what cannot be scheduled, at all companies of the branch"
        icon="calendar"
        toolbar={
          <div className="flex w-full flex-wrap items-center justify-between gap-3">
            <BtnGrp<string>
              aria-label="Kind of resource"
              enableUnselection
              options={KINDS}
              selected={resourceType}
              onSelect={(kind: string | null) => (screen.resourceType = kind ?? '')}
            />
            <WeekStepper value={day} onChange={setDay} />
          </div>
        }
      >
        <Loaded from={organizations}>
          {(organization) => <OrganizationUnavailabilities {...{ organization, resourceType, day }} />}
        </Loaded>
      </PageLayout>
    );
  },
);
