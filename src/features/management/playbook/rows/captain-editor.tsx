import { useTask } from '@core/views/use-task';
import { trySave } from '@data/persistence/try-save';
import { compact, type Maybe } from '@lib/values/presence';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { CaptainSelect } from '../form/captain-select';
import type { KeyResult, Objective } from '../tree/objective-tree';

const LABELS = { owner: 'Owner', customerSuccessResponsiblePerson: 'Customer-success captain' };
const OBJECTIVE_LABELS = { owner: 'Objective owner', salesResponsiblePerson: 'Sales captain' };

const branchIdOf = (objective: Maybe<Objective>) =>
  objective?.organizationModelName === 'broker' ? objective.organizationId : null;

interface Props {
  record: KeyResult;
  part: keyof typeof LABELS;
}

/** Chooses the owner or the sales captain of an objective, and saves at once. */
export const ObjectiveCaptainEditor = observer(function ObjectiveCaptainEditor({
  objective,
  part,
}: {
  objective: Objective;
  part: keyof typeof OBJECTIVE_LABELS;
}) {
  const field = useAutosaveField(objective, `${part}Id`, { label: OBJECTIVE_LABELS[part] });

  return <CaptainSelect {...field} part={part} branchId={branchIdOf(objective)} />;
});

/** Chooses the captain of a key result, and saves at once. If the user holds Shift, all key results of the objective get the same captain. */
export const CaptainEditor = observer(function CaptainEditor({ record, part }: Props) {
  const field = useAutosaveField(record, `${part}Id`, { label: LABELS[part] });
  const isShiftHeld = useRef(false);
  const noteShift = (event: { shiftKey: boolean }) => (isShiftHeld.current = event.shiftKey);
  const others = compact([record.objective]).flatMap(({ keyResults }) =>
    keyResults.filter((each) => each !== record && !each.isNew),
  );
  const applyToOthersTask = useTask({ policy: 'enqueue' }, function* (userId: string | null) {
    yield* trySave(
      others,
      part === 'owner' ? { ownerId: userId } : { customerSuccessResponsiblePersonId: userId },
    );
  });
  const appliesToAll = others.length > 0;

  return (
    // Also receives the events of the open list, which React passes on.
    <div onPointerDownCapture={noteShift} onKeyDownCapture={noteShift}>
      <CaptainSelect
        {...field}
        part={part}
        branchId={branchIdOf(record.objective)}
        hint={appliesToAll && 'Hold Shift to choose for all key results.'}
        onChange={(userId) => {
          field.onChange(userId);
          if (appliesToAll && isShiftHeld.current) applyToOthersTask.start(userId);
        }}
      />
    </div>
  );
});
