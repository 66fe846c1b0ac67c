import type { RecordOf } from '@core/store/record-types';
import { PlanLineupShifts } from '@features/lineups/shifts/plan-lineup-shifts';
import { useLineupBranchId } from '@features/lineups/shifts/use-lineup-branch-id';
import { CardViewSwitch } from '@ui/cards/card-view-switch';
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

  const { value, content } = views.find((each) => each.value === view) ?? planned;

  return (
    <>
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
