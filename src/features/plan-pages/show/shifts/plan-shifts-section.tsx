import type { LinkTarget } from '@core/router/link-target';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { PlanLineupShifts } from '@features/lineups/shifts/plan-lineup-shifts';
import { useLineupBranchId } from '@features/lineups/shifts/use-lineup-branch-id';
import type { Zone } from '@lib/dates/zone';
import { lineupWindow, lineupWindowAt } from '@records/lineups/lineup-window';
import { expectedStartAt } from '@records/plans/plan-start';
import { OPEN_STATUSES } from '@records/plans/status/plan-statuses';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import { CardRow } from '@ui/cards/card-row';
import { CardViewSwitch } from '@ui/cards/card-view-switch';
import { TextLink } from '@ui/navigation/text-link';
import { observer } from 'mobx-react-lite';
import { AcceptedShiftsView } from './accepted-shifts-view';
import { PlannedShiftsView } from './planned-shifts-view';

interface Props {
  plan: RecordOf<'job-production-plan'>;
  view: string;
  onSelectView: (view: string) => void;
}

/** The shifts on a plan's page: as planned, as accepted by truckers, and on its lineup. */
export const PlanShiftsSection = observer(function PlanShiftsSection({ plan, view, onSelectView }: Props) {
  const branchId = useLineupBranchId();
  const { isMemberOfBranch } = useService(SessionUser);
  const { branchTimeZoneId } = useService(NavHierarchy);

  const planned = { value: 'planned', label: 'Planned', content: <PlannedShiftsView plan={plan} /> };
  const views = [
    planned,
    { value: 'accepted', label: 'Accepted', content: <AcceptedShiftsView plan={plan} /> },
  ];
  if (branchId && plan.lineupJobProductionPlan)
    views.push({
      value: 'lineup',
      label: 'Lineup',
      content: <PlanLineupShifts planId={plan.id} branchId={branchId} />,
    });

  const isOnNoLineup = plan.hasReceived('lineupJobProductionPlan') && !plan.lineupJobProductionPlan;
  const { value, content } = views.find((each) => each.value === view) ?? planned;

  return (
    <>
      {branchId && OPEN_STATUSES.has(plan.status) && isOnNoLineup && (
        <CardRow label="Lineup">
          <TextLink {...(isMemberOfBranch ? candidatesLink(plan, branchTimeZoneId) : { to: '~lineups' })}>
            Not on a lineup
          </TextLink>
        </CardRow>
      )}
      <CardViewSwitch
        aria-label="View of the shifts"
        options={views}
        selected={value}
        onSelect={onSelectView}
      />
      {content}
    </>
  );
});

/** Links to the page on which the branch lines up the plans of that day or night. The branch's clock tells day from night. */
function candidatesLink(plan: Props['plan'], branchZone: Zone): LinkTarget {
  const to = 'browse.branches.show.lineups.show';
  const startAt = expectedStartAt(plan);
  if (!startAt) return { to };

  const { date, timeLabel } = lineupWindowAt(startAt, branchZone);
  const { startAtMin, startAtMax } = lineupWindow(date, timeLabel, branchZone);
  return { to, query: { startAtMin: startAtMin.toISOString(), startAtMax: startAtMax.toISOString() } };
}
