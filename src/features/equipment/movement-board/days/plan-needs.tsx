import { Link } from '@core/router/link';
import type { Plan } from '@features/equipment/dispatching/trip-plan';
import type { PlanNeed } from '@features/plan-crew/movements/equipment-movement-requirement-form';
import { planLink } from '@features/plans/navigation/plan-link';
import { earliest } from '@lib/dates/compare-dates';
import type { Day } from '@lib/dates/day';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { formatJobLabel } from '@lib/labels/job-labels';
import { toggled } from '@lib/lists/membership';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { setbackOf } from '@records/plans/status/setback-of';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { Checkbox } from '@ui/inputs/checkbox';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { Facts } from '@ui/text/facts';
import { keepNumbersWhole } from '@ui/text/whole-numbers';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useBoard } from '../board-context';

interface Props {
  plan: Plan;
  day: Day;
}

/** A plan that needs heavy machines moved, without a move for them yet. Machines that are assigned are selected at first. */
export const PlanNeeds = observer(function PlanNeeds({ plan, day }: Props) {
  const { lists, openDialog } = useBoard();
  const formatDateTime = useFormatDateTime();
  const [unchosen, setUnchosen] = useState<readonly string[]>([]);

  const needs = lists.needsOn(day, plan);
  const chosen = needs.filter((need) => need.isAssigned && !unchosen.includes(need.id));
  // The machines may work long before the plan's first truck.
  const neededAt = earliest(needs.map(({ startAtEffective }) => startAtEffective));
  const { formattedJobName: name } = plan;

  return (
    <section
      aria-label={name}
      className="grid grid-cols-1 gap-1 rounded-control border bg-surface p-2.5 text-xs"
    >
      <div className="flex items-start gap-2">
        <div className="min-w-0 grow">
          <Link {...planLink(plan)} className="text-[0.8125rem] font-medium wrap-anywhere hover:underline">
            {keepNumbersWhole(name)}
          </Link>
          <p className="text-ink-muted">
            <Facts
              of={[
                setbackOf(plan),
                plan.customer?.companyName,
                neededAt && `Needed at ${formatDateTime(neededAt, 'LT', { timeZone: zoneOf(plan) })}`,
              ]}
            />
          </p>
        </div>
        <Btn
          size="xs"
          className="shrink-0"
          isDisabled={chosen.length === 0}
          aria-label={`Plan moves for ${name}`}
          onClick={() => openDialog({ kind: 'move-needs', needs: chosen })}
        >
          Plan Moves
        </Btn>
      </div>

      <ul aria-label={`Machines of ${name}`}>
        {needs.map((need) => (
          <li key={need.id} className="flex items-center gap-2">
            <div className="min-w-0 grow">
              {need.isAssigned ? (
                <Checkbox
                  label={labelOf(need)}
                  value={chosen.includes(need)}
                  onChange={() => setUnchosen(toggled(unchosen, need.id))}
                />
              ) : (
                <span className="text-ink-muted">{`${labelOf(need)}, not assigned`}</span>
              )}
              <NeedAbsence need={need} />
            </div>
            <Menu
              trigger={
                <Btn
                  size="xs"
                  variant="ghost"
                  icon="ellipsis-h"
                  aria-label={`Actions for ${labelOf(need)}`}
                  tooltip=""
                />
              }
            >
              <NeedItems need={need} />
            </Menu>
          </li>
        ))}
      </ul>
    </section>
  );
});

const NeedAbsence = observer(function NeedAbsence({ need }: { need: PlanNeed }) {
  const text = useBoard().absences.textOfMachine(need);

  return (
    text && (
      <p data-tone="red" className="font-medium wrap-anywhere text-tone-ink">
        {text}
      </p>
    )
  );
});

const NeedItems = observer(function NeedItems({ need }: { need: PlanNeed }) {
  const { openDialog, deleteTask, unassignTask } = useBoard();
  const question = `Delete the need of ${formatJobLabel(need.jobProductionPlan) || 'the plan'} for ${labelOf(need)}?`;

  return (
    <>
      <MenuItem icon="arrow-right" onClick={() => openDialog({ kind: 'move-need', need })}>
        Plan Move…
      </MenuItem>
      <MenuItem icon="times" isDisabled={!need.isAssigned} onClick={() => unassignTask.start(need)}>
        Unassign Equipment
      </MenuItem>
      <MenuItem icon="trash-alt" isDestructive onClick={() => deleteTask.start(need, question)}>
        Delete Need
      </MenuItem>
    </>
  );
});

function labelOf({ resource, resourceClassification }: PlanNeed): string {
  return formatEquipmentLabel(resource) || (resourceClassification?.name ?? 'Equipment');
}
