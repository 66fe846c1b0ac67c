import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { ChangeSetResult } from '@features/plans/dunra/change-set-result';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatKey } from '@lib/labels/key-labels';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { DateInput } from '@ui/dates/date-input';
import { ServerErrors } from '@ui/errors/server-errors';
import { Switch } from '@ui/inputs/switch';
import { ApplyBtn } from '@ui/overlays/apply-btn';
import { useHoldsOpen } from '@ui/overlays/use-holds-open';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useCrewBoard } from '../board-context';
import { ProjectShift } from './project-shift';

export const ChangeSetBuilder = observer(function ChangeSetBuilder({
  plan,
  startOn,
}: {
  plan: CrewPlan;
  startOn: Day;
}) {
  const shift = useViewState(ProjectShift, { board: useCrewBoard(), plan, startOn });
  const { model, changeNewDaysOffset: offset, buildChangeSetTask } = shift;
  const today = useService(NavHierarchy).today;
  useHoldsOpen(shift.isApplying);
  const isTried = model && !model.shouldPersist && model.isEveryResultValid;

  const firstDays = [
    { value: plan.startOn ?? '', label: `Selected Plan (${formatDay(plan.startOn, 'l')})` },
    { value: today, label: `Today (${formatDay(today, 'l')})` },
    { value: '', label: 'No Constraint' },
  ];

  return (
    <section aria-label="Move the whole project" className="grid grid-cols-1 gap-3">
      <Switch label={joinPresent(['Project:', plan.project?.name])} isDisabled value onChange={() => {}} />
      {plan.planner && (
        <Switch
          label={joinPresent(['Planner:', plan.planner.name])}
          value={shift.isPlannerConstrained}
          onChange={(isOn) => (shift.isPlannerConstrained = isOn)}
        />
      )}
      <Switch
        label={`Status: ${formatKey(plan.status)}`}
        value={shift.isStatusConstrained}
        onChange={(isOn) => (shift.isStatusConstrained = isOn)}
      />
      <Switch
        label="Skip Saturdays"
        value={shift.skipSaturdays}
        onChange={(isOn) => (shift.skipSaturdays = isOn)}
      />
      <Switch
        label="Skip Sundays"
        value={shift.skipSundays}
        onChange={(isOn) => (shift.skipSundays = isOn)}
      />

      <div className="grid gap-3 sm:grid-cols-2">
        <Select<string>
          label="Plans from"
          options={firstDays}
          value={shift.scopeStartOnMin}
          // After a move, the selected plan has another day, but the choice stays.
          selectedLabel={formatDay(shift.scopeStartOnMin, 'l')}
          onChange={(day: string) => (shift.scopeStartOnMin = day)}
        />
        <DateInput
          label="Until"
          isClearable
          value={shift.scopeStartOnMax}
          onChange={(day: string | null) => (shift.scopeStartOnMax = day)}
        />
      </div>

      <ServerErrors errors={buildChangeSetTask.serverErrors} />
      {model && (
        <ChangeSetResult
          key={model.id}
          changeSet={model}
          isOutdated={false}
          isChecking={!model.shouldPersist && buildChangeSetTask.isRunning}
          warnings={[...shift.deliveries, ...shift.clashes]}
          actions={
            isTried && (
              <ApplyBtn
                variant="primary"
                isPending={buildChangeSetTask.isRunning}
                onClick={() => buildChangeSetTask.start(true)}
              >
                Move {countOf(model.results.length, 'Plan')}
                {shift.clashes.length > 0 && ' and Book Them Twice'}
              </ApplyBtn>
            )
          }
        />
      )}
      {!model?.shouldPersist && (
        <ApplyBtn
          isDisabled={offset === 0}
          isPending={buildChangeSetTask.isRunning}
          onClick={() => buildChangeSetTask.start(false)}
        >
          {offset === 0
            ? 'Choose another day above'
            : `Dry Run: ${countOf(Math.abs(offset), 'day')} ${offset > 0 ? 'later' : 'earlier'}`}
        </ApplyBtn>
      )}
    </section>
  );
});
