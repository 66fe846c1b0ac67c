import { useViewState } from '@core/views/use-view-state';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { absenceOf, CREW_VIEWS } from '@features/plans/roster/read-only-crew';
import { EquipmentRow, LaborRow } from '@features/plans/roster/roster-rows';
import { MS_PER_MINUTE } from '@lib/dates/instant';
import { formatJobName } from '@lib/labels/job-labels';
import { groupToMap } from '@lib/lists/group-by';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { CardViewSwitch } from '@ui/cards/card-view-switch';
import { ServerErrors } from '@ui/errors/server-errors';
import { SearchInput } from '@ui/inputs/search-input';
import { List } from '@ui/lists/list';
import { LoadingRows } from '@ui/loading/loading-rows';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { CrewOfDay, type CrewOfDayProps, REFRESH_MINUTES } from './crew-of-day';

interface Props extends CrewOfDayProps {
  setIsOpen: (isOpen: boolean) => void;
}

/** A card that folds out the crews of the day, plan by plan. */
export const CrewRequirementsAlert = observer(function CrewRequirementsAlert({ setIsOpen, ...props }: Props) {
  const crew = useViewState(CrewOfDay, props);
  const { isOpen } = props;

  return (
    <Card
      title="Crews"
      icon="crew"
      actions={
        <>
          {isOpen && (
            <Btn
              variant="ghost"
              icon="refresh"
              aria-label="Refresh the crews"
              isPending={crew.fetchPlansTask.isRunning}
              onClick={() => crew.fetchPlansTask.start()}
            />
          )}
          <Btn
            icon={isOpen ? 'chevron-up' : 'chevron-down'}
            aria-expanded={isOpen}
            onClick={() => setIsOpen(!isOpen)}
          >
            {isOpen ? 'Hide' : 'Show'}
          </Btn>
        </>
      }
    >
      {isOpen && <Crews crew={crew} />}
    </Card>
  );
});

const Crews = observer(function Crews({ crew }: { crew: CrewOfDay }) {
  const { serverErrors, isRunning, start } = crew.fetchPlansTask;
  useRefreshWhileShown(crew.absences, { every: REFRESH_MINUTES * MS_PER_MINUTE });
  const groups = [...groupToMap(crew.filteredRequirements, (each) => each.jobProductionPlan)];
  const withoutCrew = crew.searchQuery ? [] : crew.plansWithoutCrew;
  const isEmpty = groups.length + withoutCrew.length + serverErrors.length === 0;

  return (
    <>
      <CardViewSwitch
        aria-label="Kind of crew"
        options={CREW_VIEWS}
        selected={crew.crewView}
        onSelect={(view) => (crew.crewView = view)}
      >
        <SearchInput
          label="Search the crews"
          value={crew.searchQuery}
          onSearch={(text) => (crew.searchQuery = text)}
        />
      </CardViewSwitch>

      <ServerErrors errors={serverErrors} onRetry={() => start()} className="m-gutter" />
      {isEmpty && isRunning && <LoadingRows count={3} />}
      {isEmpty && !isRunning && (
        <EmptyState isCompact title={crew.searchQuery ? 'No matches' : 'Nobody is assigned on this day'} />
      )}

      {groups.map(([plan, requirements]) => {
        const name = plan ? formatJobName(plan) : '';

        return (
          <div key={plan?.id} className="divide-y">
            <p className="bg-sunken px-gutter py-2 font-medium wrap-break-word">{name}</p>
            <List size="sm" aria-label={name}>
              {requirements.map((each) =>
                each.crewType === 'labor' ? (
                  <LaborRow
                    key={each.clientId}
                    requirement={each}
                    absence={absenceOf(each, crew.absences.value)}
                    canUpdatePlan={!!plan?.currentUserCanUpdate}
                  />
                ) : (
                  <EquipmentRow
                    key={each.clientId}
                    requirement={each}
                    absence={absenceOf(each, crew.absences.value)}
                  />
                ),
              )}
            </List>
          </div>
        );
      })}
      {withoutCrew.map((plan) => (
        <div key={plan.id} className="divide-y">
          <p className="bg-sunken px-gutter py-2 font-medium wrap-break-word">{formatJobName(plan)}</p>
          <CardBody className="text-ink-muted">Nobody is assigned yet.</CardBody>
        </div>
      ))}
    </>
  );
});
