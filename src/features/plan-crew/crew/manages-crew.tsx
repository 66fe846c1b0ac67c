import { refusal } from '@core/errors/server-error';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import type { Plan, PlanEditorProps } from '@features/plans/editor/plan-editor';
import { joinPresent } from '@lib/text/join';
import { whyHolderStays, whyMachineStays } from '@records/crews/holder-change';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { Switch } from '@ui/inputs/switch';
import { Confirm } from '@ui/overlays/confirm';
import { observer } from 'mobx-react-lite';
import { CrewRequirementForm } from './crew-requirement-form';
import { crewOf, loadRequirements, RESOURCE_TYPES } from './plan-crew';

/**
 * Turns the plan's crew on or off. A plan without a crew shows nobody, so this first takes everybody off. Otherwise they would
 * stay booked. Returns false if the user has decided against it.
 */
export function* setManagesCrew(plan: Plan, isManaging: boolean): Flow<boolean> {
  if (!isManaging) {
    for (const type of RESOURCE_TYPES) yield* loadRequirements(plan, type);

    const assigned = crewOf(plan).filter(({ isAssigned }) => isAssigned);
    // If one of them cannot be taken off, nobody is.
    for (const each of assigned) {
      const reason = yield* whyHolderStays(each, null, each.resourceId);
      const hindrance = reason ? `A position is ${reason}.` : yield* whyMachineStays(each);
      if (hindrance) throw refusal(hindrance);
    }

    const names = assigned.map(({ resource }) => resource?.nickname);
    const isSure =
      assigned.length === 0 ||
      (yield* plan.use(Confirm).ask({
        title: 'Turn the crew off?',
        message: `This takes off the plan: ${joinPresent(names, ', ')}.`,
        confirmLabel: 'Turn the Crew Off',
        isDestructive: true,
      }));
    if (!isSure) return false;

    for (const each of assigned)
      yield* new CrewRequirementForm(plan.app, each)
        .stage({ resourceId: null })
        .saveTask.perform({ throwErrors: true });
  }

  yield* saveValues(plan, { isManagingCrewRequirements: isManaging });
  return true;
}

export const ManagesCrew = observer(function ManagesCrew({ plan }: PlanEditorProps) {
  const field = useAutosave({
    label: 'Manage the crew and equipment',
    subject: plan,
    value: !!plan.isManagingCrewRequirements,
    save: (isOn) => setManagesCrew(plan, isOn),
  });

  return <Switch {...field} />;
});
