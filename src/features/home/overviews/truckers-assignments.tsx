import { useService } from '@core/services/use-service';
import { AssignmentStatusCard } from '@features/shift-pages/management-board/status/assignment-status-card';
import { joinPresent } from '@lib/text/join';
import { SessionUser } from '@session/user/session-user';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

/** The state of the assignments of each trucker that the user manages, such as its shifts without a driver. */
export const TruckersAssignments = observer(function TruckersAssignments() {
  const [folded, setFolded] = useState<readonly string[]>([]);
  const managed = useService(SessionUser).membershipOptions.truckerMemberships.filter(
    ({ isManager }) => isManager,
  );

  return managed.map(({ title, organizationId: id, brokerId, broker }) =>
    id && brokerId ? (
      <AssignmentStatusCard
        key={id}
        truckerId={id}
        branchId={brokerId}
        organizationName={managed.length > 1 ? joinPresent([title, broker?.companyName], ' · ') : undefined}
        isExpanded={!folded.includes(id)}
        onToggle={(isExpanded) =>
          setFolded(isExpanded ? folded.filter((each) => each !== id) : [...folded, id])
        }
      />
    ) : null,
  );
});

/** The same for a dispatcher of a branch, about all of its truckers. It loads nothing until the user opens it. */
export const BranchAssignments = observer(function BranchAssignments() {
  const [isExpanded, setExpanded] = useState(false);
  const { hasAccessToAnyBroker } = useService(SessionUser).membershipOptions;

  return (
    hasAccessToAnyBroker && (
      <AssignmentStatusCard organizationName="All truckers" isExpanded={isExpanded} onToggle={setExpanded} />
    )
  );
});
