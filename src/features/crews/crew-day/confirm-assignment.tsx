import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { Tries } from '@data/persistence/tries';
import { AssignmentConfirmations } from '@features/plans/roster/assignment-confirmations';
import type { ReadOnlyLabor } from '@features/plans/roster/read-only-crew';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

/** Lets a crew member confirm an assignment. Load the requirement as `loadReadOnlyCrew` does. */
export const ConfirmAssignment = observer(function ConfirmAssignment({
  requirement,
}: {
  requirement: ReadOnlyLabor;
}) {
  const { toggleExplicitConfirmationTask } = useService(AssignmentConfirmations);

  const [tries] = useState(() => new Tries());

  const confirmTask = useTask({ policy: 'drop', captureErrors: true }, function* () {
    yield* tries.run(() => toggleExplicitConfirmationTask.perform(requirement));
  });

  if (!requirement.assignmentConfirmationUuid) return null;
  if (requirement.crewAssignmentConfirmation?.isExplicit && confirmTask.isIdle)
    return <Badge tone="green">Confirmed</Badge>;

  return (
    <div className="grid grid-cols-1 gap-3">
      <ServerErrors errors={confirmTask.serverErrors} />
      <Btn
        variant="primary"
        size="lg"
        icon="check"
        isPending={confirmTask.isRunning}
        onClick={() => confirmTask.start()}
      >
        Confirm Assignment
      </Btn>
    </div>
  );
});
