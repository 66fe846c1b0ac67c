import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { formatJobName } from '@lib/labels/job-labels';
import { countOf } from '@lib/text/pluralize';
import { isPresent } from '@lib/values/presence';
import { useFormatDateTime, useFormatRange } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { Card, CardBody } from '@ui/cards/card';
import { FoldButton } from '@ui/cards/fold-button';
import { ServerErrors } from '@ui/errors/server-errors';
import { Switch } from '@ui/inputs/switch';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Spinner } from '@ui/loading/spinner';
import { SelectBox } from '@ui/selection/select-box';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { LINEUP_SETTINGS, type TimeWindow } from '../lineup-show';
import { useLineupShow } from '../lineup-show-context';
import type { CandidatePlan } from '../records/plan-candidates';
import { PlanCandidates } from './plan-candidates';

export const PlanCandidatesCard = observer(function PlanCandidatesCard({ window }: { window: TimeWindow }) {
  const show = useLineupShow();
  const formatRange = useFormatRange();
  const timeZone = useService(NavHierarchy).branchTimeZoneId;
  const state = useViewState(PlanCandidates, { show, window });
  useRefreshWhileShown(state.fetchCandidatesTask);

  const isHidingCandidates = show.settings.isOn(LINEUP_SETTINGS, 'isHidingCandidates');
  const { addableCandidates, cancelledCandidates, selectedCandidates } = state;

  return (
    <Card
      title="Candidates"
      subtitle={addableCandidates.length > 0 && `${countOf(addableCandidates.length, 'plan')} on no lineup`}
      actions={
        <FoldButton
          isOpen={!isHidingCandidates}
          label="Show the candidates"
          onClick={() => show.settings.toggleSetting(LINEUP_SETTINGS, 'isHidingCandidates')}
        />
      }
    >
      {!isHidingCandidates && (
        <>
          <div className="max-h-96 overflow-y-auto">
            <LoadedList
              aria-label="Candidates"
              size="sm"
              from={state.fetchCandidatesTask}
              items={state.filteredCandidates}
              empty={{
                icon: 'check-circle',
                title: 'No plans are waiting',
                description: `Of those that start from ${formatRange(window.startAtMin, window.startAtMax, { timeZone })}`,
              }}
            >
              {(plan) => <Candidate plan={plan} state={state} />}
            </LoadedList>
          </div>

          <CardBody className="grid grid-cols-1 gap-2">
            <ServerErrors errors={state.serverErrors} />

            {addableCandidates.length > 0 && (
              <div className="mb-1 flex gap-2">
                <Btn
                  icon="plus"
                  className="grow"
                  isDisabled={selectedCandidates.length === 0}
                  isPending={state.addSelectedCandidatesToLineupTask.isRunning}
                  onClick={state.addSelectedCandidatesToLineupTask.start}
                >
                  Add to Lineup
                </Btn>
                <Btn variant="ghost" onClick={state.selectAllCandidates}>
                  {state.areAllSelected ? 'Select None' : 'Select All'}
                </Btn>
              </div>
            )}

            {cancelledCandidates.length > 0 && (
              <Switch
                label={`Show ${cancelledCandidates.length} cancelled`}
                value={state.showAllCandidates}
                onChange={(isOn) => (state.showAllCandidates = isOn)}
              />
            )}
            <Switch
              label="Show plans that can be taken off"
              value={state.isShowingDeletableCandidates}
              onChange={(isOn) => show.settings.setSetting(null, 'isShowingDeletableCandidates', isOn)}
            />
          </CardBody>
        </>
      )}
    </Card>
  );
});

const Candidate = observer(function Candidate({
  plan,
  state,
}: {
  plan: CandidatePlan;
  state: PlanCandidates;
}) {
  const formatDateTime = useFormatDateTime();
  const name = formatJobName(plan);
  const shiftCount = plan.meta.non_cancelled_job_schedule_shift_count;

  const selector =
    state.jobProductionPlanBeingAddedToLineup === plan ? (
      <Spinner />
    ) : (
      <SelectBox selection={state.selection} item={plan} name={name} />
    );

  return (
    <ListItem
      icon="lineup"
      leading={!plan.lineupJobProductionPlan && selector}
      title={name}
      subtitle={
        <Facts
          of={[
            plan.startTime ? formatDateTime(plan.startAt, 'LT', { timeZone: zoneOf(plan) }) : 'No time set',
            isPresent(shiftCount) && countOf(shiftCount, 'shift'),
            !state.props.show.customerId && plan.customer?.companyName,
            plan.jobProductionPlanMaterialTypes[0]?.materialType?.name,
          ]}
        />
      }
      aside={plan.status === 'approved' ? undefined : <StatusBadge status={plan.status} />}
      actions={
        plan.lineupJobProductionPlan && (
          <ClickTaskButton
            aria-label={`Take ${name} off its lineup`}
            onClick={() => state.removeJobProductionPlanTask.perform(plan)}
          >
            Take Off
          </ClickTaskButton>
        )
      }
    />
  );
});
