import { saveValues } from '@data/persistence/save-values';
import { PlanShiftsPanel } from '@features/lineups/shifts/plan-shifts-panel';
import { formatJobName } from '@lib/labels/job-labels';
import { joinPresent } from '@lib/text/join';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import type { ViewPlan } from '@records/lineup-view/plan';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { zoneOf } from '@records/zones/zone-of';
import { AlertBox } from '@ui/alerts/alert-box';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { FoldButton } from '@ui/cards/fold-button';
import { InlineEditor } from '@ui/inline-editors/inline-editor';
import { TextArea } from '@ui/inputs/text-area';
import { TextLink } from '@ui/navigation/text-link';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useLineupShow } from '../lineup-show-context';
import { countsOf } from '../tallies';
import { PlanSurplus } from './plan-surplus';

interface Props {
  plan: ViewPlan;
}

export const PlanCard = observer(function PlanCard({ plan }: Props) {
  const show = useLineupShow();
  const formatDateTime = useFormatDateTime();
  const [choice, setChoice] = useState<boolean>();
  const isShiftsPanelExpanded = choice ?? !show.isShowingCompactLineup;
  const name = formatJobName(plan);

  return (
    <Card
      shouldAnimate={false}
      title={
        <TextLink
          to="browse.branches.show.customers.show.job-production-plans.show"
          params={{ customer_id: plan.customerId ?? '', job_production_plan_id: plan.id }}
        >
          {name}
        </TextLink>
      }
      subtitle={
        <Facts
          of={[
            formatDateTime(plan.startAt, 'LT', { timeZone: zoneOf(plan) }),
            !show.customerId && plan.customer?.companyName,
            plan.jobSite?.name,
            plan.planner?.name,
            ...plan.foremen.map((foreman) => joinPresent(['Foreman', foreman.name])),
          ]}
        />
      }
      actions={
        <>
          {/* Both buttons are in one group, so that they stay on one line when the badges leave no room. */}
          <div className="order-last ml-auto flex items-center gap-2">
            <FoldButton
              isOpen={isShiftsPanelExpanded}
              label={`Shifts of ${name}`}
              onClick={() => setChoice(!isShiftsPanelExpanded)}
            />
            <Btn
              variant="ghost"
              icon="refresh"
              aria-label={`Reload ${name}`}
              onClick={() => show.reloadJobProductionPlanTask.start(plan.id)}
            />
          </div>
          <Progress plan={plan} />
        </>
      }
    >
      {isShiftsPanelExpanded && (
        <>
          <Particulars plan={plan} />
          <PlanShiftsPanel
            plan={plan}
            branchId={show.props.branchId}
            refreshPlan={() => show.reloadJobProductionPlanTask.start(plan.id)}
            refreshOtherPlan={show.reloadJobProductionPlanTask.start}
            onUse={(isInUse) => show.setInUse(plan.id, isInUse)}
          />
        </>
      )}
    </Card>
  );
});

/** Counts a plan's shifts. Only counts that still need the dispatcher are in colour. */
const Progress = observer(function Progress({ plan }: Props) {
  const { shiftCount, openCount, acceptanceCount, rejectedCount } = countsOf(plan.liveShifts);

  return (
    <>
      {plan.isOnHold && (
        <Badge tone="red" icon="pause">
          On hold
        </Badge>
      )}
      {plan.status !== 'approved' && <StatusBadge status={plan.status} />}
      {rejectedCount > 0 && <Badge tone="red">{rejectedCount} rejected</Badge>}
      {openCount > 0 && <Badge tone="orange">{openCount} without a trucker</Badge>}
      <Badge tone={isCalledOff(plan) && acceptanceCount > 0 ? 'red' : undefined}>
        {shiftCount > 0 ? `${acceptanceCount} of ${shiftCount} accepted` : 'No shifts'}
      </Badge>
    </>
  );
});

const Particulars = observer(function Particulars({ plan }: Props) {
  return (
    <CardBody className="grid grid-cols-1 gap-x-8 gap-y-3 wrap-anywhere md:grid-cols-2">
      {plan.isOnHold && plan.onHoldComment && (
        <AlertBox icon="pause" className="col-span-full">
          {plan.onHoldComment}
        </AlertBox>
      )}
      <div className="grid grid-cols-1 content-start gap-1">
        {plan.jobProductionPlanMaterialTypes.map((material) => (
          <p key={material.id}>
            {material.displayName || material.materialType?.name}
            {material.materialSite && (
              <span className="text-ink-muted"> · {material.materialSite.name}</span>
            )}{' '}
            {material.materialSite?.operatingStatus === 'inactive' && (
              <Badge tone="red">Site no longer active</Badge>
            )}
          </p>
        ))}
        <p className="text-ink-muted">
          {joinPresent(
            plan.trailerClassifications.map(({ name }) => name),
            ', ',
          )}
        </p>
        <InlineEditor
          label="Dispatch instructions"
          blankLabel="No dispatch instructions"
          value={plan.dispatchInstructions}
          save={(dispatchInstructions) => saveValues(plan, { dispatchInstructions })}
        >
          {(field) => <TextArea {...field} />}
        </InlineEditor>
      </div>

      <PlanSurplus plan={plan} />
    </CardBody>
  );
});
