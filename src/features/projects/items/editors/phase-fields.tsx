import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { QUANTITY_STRATEGIES, type QuantityStrategy } from '@records/project-items/quantity-strategies';
import type { FormController } from '@ui/forms/form-controller';
import type { InputProps } from '@ui/inputs/input-props';
import { TextInput } from '@ui/inputs/text-input';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions, keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { heldPhasesOf } from '../project-phases';
import { NEW_PHASE, type PhaseAssignment } from './phase-assignment';

interface Props {
  form: Pick<FormController<object>, 'fieldOf'>;
  projectId: string;
  assignment: PhaseAssignment;
  /** The ids of phases to leave out. */
  takenIds?: readonly Maybe<string>[];
  /** If true and the project has only one phase, that one is chosen at first. */
  picksOnlyPhase?: boolean;
}

/** Chooses one of the project's phases, or names a new one. */
export const PhaseFields = observer(function PhaseFields({
  form,
  projectId,
  assignment,
  takenIds = [],
  picksOnlyPhase,
}: Props) {
  const store = useService(Store);
  const queryAll = useService(QueryAll);

  const load = useComputedTask(projectId, function* (project) {
    // Includes the phases' items, because a colleague may have put one in a phase since the page was opened.
    const phases = yield* queryAll.perform('project-phase', {
      filter: { project },
      include: 'project,project-phase-revenue-items.project-revenue-item',
    });
    if (picksOnlyPhase && phases.length === 1) assignment.selectedPhaseId ??= phases[0]?.id ?? null;

    return phases;
  });

  const offered = heldPhasesOf(store, projectId).filter(
    ({ id }) => id === assignment.selectedPhaseId || !takenIds.includes(id),
  );

  return (
    <>
      <Select<string>
        {...form.fieldOf(assignment, 'selectedPhaseId', { label: 'Phase' })}
        {...loadingProps(load)}
        options={[...idOptions(offered, 'name'), { value: NEW_PHASE, label: 'New phase…' }]}
        isClearable
        className="col-span-full"
      />
      {assignment.selectedPhaseId === NEW_PHASE && (
        <>
          <TextInput {...form.fieldOf(assignment, 'newPhaseName', { label: 'Phase name' })} />
          <TextInput {...form.fieldOf(assignment, 'newPhaseDescription', { label: 'Phase description' })} />
        </>
      )}
    </>
  );
});

export function QuantityStrategySelect(props: InputProps<QuantityStrategy>) {
  return (
    <Select<QuantityStrategy>
      {...props}
      options={keyOptions(QUANTITY_STRATEGIES)}
      hint="A direct quantity is entered. An indirect one follows from the cost item that drives it."
    />
  );
}
