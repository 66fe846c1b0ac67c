import { useRoute } from '@core/router/use-route';
import { useViewState } from '@core/views/use-view-state';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { CrewNav } from '@features/crews/navigation/crew-nav';
import { UnavailabilityDialog } from '@features/people/unavailabilities/unavailability-dialog';
import { NotifyCrew } from '@features/plans/notify-crew/notify-crew';
import { Btn } from '@ui/buttons/btn';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { DragLayer } from '@ui/drag/drag-layer';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { Assignments } from '../assign/assignments';
import { EditRequirement } from '../assign/edit-requirement';
import { PlanCrews } from '../assign/plan-crews';
import { ResourcesSidebar } from '../assign/resources-sidebar';
import { CrewScheduler } from '../scheduler/crew-scheduler';
import { CrewCalendarRoute } from './crew-calendar.route';

const VIEWS = [
  { value: 'assign', label: 'Crews' },
  { value: 'notify', label: 'Notifications' },
];

/** Assigns people and machines to the plans of a few days. */
export const AssignView = observer(function AssignView() {
  const route = useRoute(CrewCalendarRoute);
  const { screen } = route;
  const customerId = route.param('customer_id');

  const scheduler = useViewState(CrewScheduler, { screen, customerId });
  const assignments = useViewState(Assignments, { scheduler });
  // Marks people on the plans who call in sick while the user is at work here.
  useRefreshWhileShown(assignments.absences, { every: 5 * 60_000 });
  const [isAddingAbsence, setIsAddingAbsence] = useState(false);
  const isNotifying = screen.selectedView === 'notify';

  return (
    <PageLayout
      title="Crew Calendar"
      subtitle="Who works on which plan, day by day"
      icon="crew"
      width="full"
      isLoading={scheduler.fetchJobProductionPlansTask.isRunning}
      tabs={<CrewNav customerId={customerId} />}
      toolbar={<ListFilters screen={screen} />}
      actions={
        <>
          <BtnGrp
            aria-label="View"
            options={VIEWS}
            selected={screen.selectedView}
            onSelect={(view: string) => (screen.selectedView = view)}
          />
          <Btn icon="plus" onClick={() => setIsAddingAbsence(true)}>
            Add Time Off
          </Btn>
        </>
      }
    >
      <div className="flex items-start gap-4">
        <div className="min-w-0 grow">
          <LoadedItems
            from={scheduler.fetchJobProductionPlansTask}
            items={scheduler.plans}
            showsHeld
            empty={emptyOrNoMatches(screen, {
              icon: 'crew',
              title: 'No plan needs a crew on these days',
              description: 'Add labor and equipment to a plan, and it shows here.',
            })}
          >
            {(plans) =>
              isNotifying ? <NotifyCrew plans={plans} /> : <PlanCrews {...{ plans, assignments }} />
            }
          </LoadedItems>
        </div>
        {!isNotifying && <ResourcesSidebar assignments={assignments} />}
      </div>

      <DragLayer drag={assignments.drag} />
      {assignments.editedRequirement && (
        <EditRequirement
          requirement={assignments.editedRequirement}
          onClose={() => (assignments.editedRequirement = null)}
        />
      )}
      {isAddingAbsence && (
        <UnavailabilityDialog
          customerId={customerId}
          day={screen.days.startOn}
          onClose={() => {
            assignments.absenceVersion += 1;
            setIsAddingAbsence(false);
          }}
        />
      )}
    </PageLayout>
  );
});
