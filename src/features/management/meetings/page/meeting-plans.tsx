import { useTask } from '@core/views/use-task';
import { useQueryAll } from '@data/loading/use-query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { formatJobLabel } from '@lib/labels/job-labels';
import { toggled } from '@lib/lists/membership';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { zoneOf } from '@records/zones/zone-of';
import { CUSTOMER } from '@session/navigation/perspectives';
import { Btn } from '@ui/buttons/btn';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { Card } from '@ui/cards/card';
import { DateStepper } from '@ui/dates/date-stepper';
import { useToday } from '@ui/dates/use-today';
import { Checkbox } from '@ui/inputs/checkbox';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Dialog } from '@ui/overlays/dialog';
import { MenuItem } from '@ui/overlays/menu';
import { EmptyState } from '@ui/states/empty-state';
import { FailedPart } from '@ui/states/failed-part';
import { LoadedItems } from '@ui/states/loaded-items';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { MeetingPartProps } from './meeting-part-props';

/** Lists the plans of a safety meeting, with the risks to discuss. */
export const MeetingPlans = observer(function MeetingPlans(props: MeetingPartProps) {
  const formatWhen = useFormatWhen();
  const { meeting, host, changes } = props;
  const [isAdding, setAdding] = useState(false);
  const plans = meeting.sortedSafetyMeetingJobProductionPlans;
  const canAdd = meeting.currentUserCanUpdate && host.type !== 'trucker';

  const risks = useQueryAll('job-production-plan-safety-risk', {
    ids: { 'job-production-plan': plans.map(({ id }) => id) },
  });
  useRefreshWhileShown(risks, { every: 5 * 60_000 });

  if (plans.length === 0 && !canAdd) return null;

  return (
    <Card
      title="Plans and Safety Risks"
      actions={
        canAdd && (
          <Btn size="sm" icon="plus" onClick={() => setAdding(true)}>
            Add Plans
          </Btn>
        )
      }
    >
      <FailedPart heading="The safety risks could not be loaded" from={risks} className="m-gutter" />
      {plans.length === 0 ? (
        <EmptyState
          isCompact
          title="No plans"
          description="A meeting that covers a plan is its safety meeting."
        />
      ) : (
        <List aria-label="Plans">
          {plans.map((plan) => (
            <ListItem
              key={plan.id}
              title={formatJobLabel(plan)}
              subtitle={
                <Facts of={[formatWhen(plan.startOn), plan.customer?.companyName, plan.planner?.name]} />
              }
              link={{
                to: `${CUSTOMER}.job-production-plans.show`,
                params: { customer_id: plan.customerId, job_production_plan_id: plan.id },
              }}
              menu={
                meeting.currentUserCanUpdate && (
                  <MenuItem isDestructive onClick={() => changes.removePlanTask.start(plan)}>
                    Remove Plan
                  </MenuItem>
                )
              }
            >
              <ul className="mt-1 list-disc pl-5 text-sm wrap-anywhere empty:hidden">
                {risks.value
                  ?.filter(({ jobProductionPlanId }) => jobProductionPlanId === plan.id)
                  .map(({ id, description }) => (
                    <li key={id}>{description}</li>
                  ))}
              </ul>
            </ListItem>
          ))}
        </List>
      )}
      {isAdding && <PlanPicker {...props} onClose={() => setAdding(false)} />}
    </Card>
  );
});

const PlanPicker = observer(function PlanPicker({
  meeting,
  host,
  changes,
  onClose,
}: MeetingPartProps & { onClose: () => void }) {
  const today = useToday(zoneOf(meeting));
  const [day, setDay] = useState(meeting.startOn ?? today);
  const [selectedIds, setSelectedIds] = useState<readonly string[]>([]);

  const { current: plans } = useQueryAll('job-production-plan', {
    filter: { [host.type]: host.id, 'start-on': day },
  });

  const addTask = useTask(function* () {
    if (yield* changes.addPlansTask.perform(selectedIds)) onClose();
  });

  return (
    <Dialog
      title="Add Plans"
      description="Their crews become attendees."
      onClose={onClose}
      staysOpen={changes.addPlansTask.isRunning}
      actions={
        <ClickTaskButton
          variant="primary"
          isDisabled={selectedIds.length === 0}
          onClick={() => addTask.perform()}
        >
          Add
        </ClickTaskButton>
      }
    >
      <div className="space-y-3">
        <DateStepper timeZoneId={zoneOf(meeting)} value={day} onChange={setDay} />
        <LoadedItems
          from={plans}
          items={plans.value?.filter(
            (plan) => !isCalledOff(plan) && !meeting.sortedSafetyMeetingJobProductionPlans.includes(plan),
          )}
          empty={{ title: 'No other plans on this day', isCompact: true }}
        >
          {(items) =>
            items.map((plan) => (
              <Checkbox
                key={plan.id}
                label={formatJobLabel(plan)}
                hint={plan.safetyMeetingId && 'It will leave its present safety meeting.'}
                value={selectedIds.includes(plan.id)}
                onChange={() => setSelectedIds(toggled(selectedIds, plan.id))}
              />
            ))
          }
        </LoadedItems>
      </div>
    </Dialog>
  );
});
