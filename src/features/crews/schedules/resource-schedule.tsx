import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import { isListed } from '@data/loading/record-list';
import { UnavailabilitiesOnDay } from '@features/people/unavailabilities/unavailabilities-on-day';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { formatDay } from '@lib/dates/format-in-zone';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { SessionUser } from '@session/user/session-user';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { Card, CardBody } from '@ui/cards/card';
import { WeekStepper } from '@ui/dates/week-stepper';
import { Switch } from '@ui/inputs/switch';
import { Loaded } from '@ui/states/loaded';
import { Facts } from '@ui/text/facts';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { PlanLink } from './plan-link';
import { ResourceWeek } from './resource-week';
import type { WeekScreen } from './week-screen';

type Periods = readonly RecordOf<'resource-unavailability'>[];

/** Shows the week of one person. `laborers` are that person's records, one for each classification. */
export const LaborerSchedule = observer(function LaborerSchedule({
  laborers,
  address,
}: {
  address?: WeekScreen;
  laborers: readonly RecordOf<'laborer'>[];
}) {
  const week = useViewState(ResourceWeek, { resources: laborers, address });

  return <Week week={week} periods={laborers[0]?.user?.resourceUnavailabilities ?? []} />;
});

export const EquipmentSchedule = observer(function EquipmentSchedule({
  equipment,
  address,
}: {
  address?: WeekScreen;
  equipment: RecordOf<'equipment'>;
}) {
  const week = useViewState(ResourceWeek, { resources: [equipment], address });
  const minutes = Math.round(week.timeSheetMinutes);

  return (
    <Week
      week={week}
      periods={equipment.resourceUnavailabilities}
      subtitle={minutes > 0 ? `${formatHoursMinutes(minutes)} on time sheets this week` : undefined}
    />
  );
});

const Week = observer(function Week({
  week,
  periods,
  subtitle,
}: {
  week: ResourceWeek;
  periods: Periods;
  subtitle?: string;
}) {
  const { isManagerOfCustomer } = useService(SessionUser);

  return (
    <Card title="Schedule" subtitle={subtitle}>
      <CardBody className="flex flex-wrap items-center justify-between gap-3 py-3">
        <WeekStepper value={week.day} onChange={(day) => (week.day = day)} />
        {isManagerOfCustomer && (
          <Switch
            label="Assignment options"
            value={week.isShowingAssignmentOptions}
            onChange={(isOn) => (week.isShowingAssignmentOptions = isOn)}
          />
        )}
      </CardBody>

      <Loaded from={week.shownSchedule}>
        {() =>
          week.days.map((day) => (
            <section
              key={day}
              aria-label={formatDay(day, 'dddd, MMM D')}
              className="grid grid-cols-[5.5rem_1fr] gap-3 px-gutter py-2"
            >
              <p className="py-1.5 text-xs font-medium text-ink-muted">{formatDay(day, 'ddd, MMM D')}</p>
              <div className="grid min-w-0 grid-cols-1 gap-1.5">
                <UnavailabilitiesOnDay periods={periods.filter(isListed)} day={day} />
                {[...week.assignedOn(day), ...week.optionsOn(day)].map((requirement) => (
                  <Booking key={requirement.clientId} {...{ week, requirement }} />
                ))}
              </div>
            </section>
          ))
        }
      </Loaded>
    </Card>
  );
});

const Booking = observer(function Booking({
  week,
  requirement,
}: {
  week: ResourceWeek;
  requirement: AssignableRequirement;
}) {
  const { isAssigned } = requirement;
  const machines = requirement.crewType === 'labor' ? requirement.equipmentRequirements : [];

  return (
    <div
      className={cn(
        'flex flex-wrap items-center gap-2 rounded-control border px-2.5 py-1.5',
        isAssigned ? 'bg-sunken' : 'border-dashed border-line-strong',
      )}
    >
      <div className="min-w-0 grow basis-40 wrap-break-word">
        <PlanLink plan={requirement.jobProductionPlan} />
        <div className="text-xs text-ink-muted">
          <Facts
            of={[
              requirement.resourceClassification?.name,
              requirement.timingEffective,
              ...machines.map((each) => each.resource?.nickname ?? each.resourceClassification?.name),
            ]}
          />
        </div>
      </div>

      {week.isShowingAssignmentOptions && (
        <ClickTaskButton size="sm" onClick={() => week.assignTask.perform(requirement, !isAssigned)}>
          {isAssigned ? 'Unassign' : 'Assign'}
        </ClickTaskButton>
      )}
    </div>
  );
});
