import { lineupLabel } from '@features/plans/lineups/offered-lineups';
import { planLink } from '@features/plans/navigation/plan-link';
import { Btn } from '@ui/buttons/btn';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import { useBoard } from '../board-context';
import { isMovable } from '../moves/plan-moves';
import type { BoardPlan } from '../records/schedule';

export function PlanCardMenu({ plan, label }: { plan: BoardPlan; label: string }) {
  return (
    <Menu
      trigger={
        <Btn size="xs" variant="ghost" icon="ellipsis-h" aria-label={`Actions for ${label}`} tooltip="" />
      }
    >
      <Items plan={plan} />
    </Menu>
  );
}

const Items = observer(function Items({ plan }: { plan: BoardPlan }) {
  const { plans, lineups, openDialog } = useBoard();

  const otherLineups = [...lineups.lineupsByDay.values()]
    .flat()
    .filter(
      (lineup) =>
        lineups.takes(lineup, plan) &&
        lineup.customerId === plan.customerId &&
        !lineup.lineupJobProductionPlanPlanIds.includes(plan.id),
    );

  return (
    <>
      <MenuItem
        icon="arrow-right"
        isDisabled={!isMovable(plan)}
        onClick={() => openDialog({ kind: 'move-plan', plan })}
      >
        Move to…
      </MenuItem>
      <MenuItem
        icon="clock"
        isDisabled={!isMovable(plan)}
        onClick={() => openDialog({ kind: 'change-schedule', planId: plan.id })}
      >
        Change Schedule…
      </MenuItem>
      <MenuItem icon="copy" onClick={() => openDialog({ kind: 'copy-plan', plan })}>
        Copy to Days…
      </MenuItem>
      {otherLineups.map((lineup) => (
        <MenuItem
          key={lineup.id}
          icon="lineup"
          onClick={() => lineups.onDropLineupTask.start(lineup, [plan.id])}
        >
          {`Place on ${lineupLabel(lineup)}${lineups.valuesOf(lineup).date === plan.startOn ? '' : ' of the Night Before'}`}
        </MenuItem>
      ))}
      <MenuItem icon="check-square" onClick={() => plans.toggleSelected(plan)}>
        {plans.isSelected(plan) ? 'Deselect' : 'Select'}
      </MenuItem>
      <MenuItem
        icon="sliders"
        isDisabled={!isMovable(plan)}
        onClick={() => openDialog({ kind: 'quick-edit', plan })}
      >
        Quick Edit…
      </MenuItem>
      <MenuItem icon="edit" link={planLink(plan, 'show.edit')}>
        Edit
      </MenuItem>
    </>
  );
});
