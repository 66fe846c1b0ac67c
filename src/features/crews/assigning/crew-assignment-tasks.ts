import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { trySave } from '@data/persistence/try-save';
import type { Maybe } from '@lib/values/presence';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { mayChangeHolder, VACANT } from '@records/crews/holder-change';
import { followUp } from '@ui/forms/follow-up';

/** The records that load with a requirement: a laborer's machines, or a machine's laborer. */
const PARTNERS = {
  labor: ['equipment-requirements', 'equipment-requirements.resource'],
  equipment: ['labor-requirement', 'labor-requirement.resource'],
};

const PERSON = ['laborer.user', 'laborer.user.memberships', 'laborer.user.memberships.organization'];

/** Changes who fills one requirement, for every crew screen. Assignments are saved in the order in which the user made them. */
export class CrewAssignmentTasks extends Service {
  /** Asks the server who may fill the requirement. The answer is in `requirement.assignmentCandidates`. */
  readonly fetchAssignmentCandidatesForRequirement = task(
    this,
    { policy: 'restartable' },
    function* (requirement: Maybe<AssignableRequirement>): Flow {
      if (!requirement) return;

      yield* requirement.reload({
        meta: { [requirement.fullModelName.replace('-', '_')]: 'assignment_candidates' },
      });
    },
  );

  readonly reloadRequirementsTask = task(
    this,
    { policy: 'enqueue' },
    function* (requirement: AssignableRequirement): Flow {
      yield* requirement.reload({ include: ['resource', ...PARTNERS[requirement.crewType]] });
    },
  );

  /** Assigns the resource, or takes the present one off if `resource` is null. After a refusal, the requirement is reloaded. */
  readonly assignRequirementTask = task(
    this,
    { policy: 'enqueue' },
    function* (resource: Maybe<{ id: string }>, requirement: AssignableRequirement): Flow<boolean> {
      const { crewType, isAssigned, jobProductionPlan: plan } = requirement;
      if (isAssigned && !(yield* mayChangeHolder(requirement, resource?.id))) return false;
      // A plan whose crew is switched off keeps its open places, but shows nobody who fills them.
      if (resource && plan && !plan.isManagingCrewRequirements)
        if (!(yield* trySave(plan, { isManagingCrewRequirements: true }))) return false;

      const include = ['resource', ...(crewType === 'labor' ? PERSON : []), ...PARTNERS[crewType]];

      const isSaved = yield* trySave(requirement, resource ? { resourceId: resource.id } : VACANT, {
        include,
      });
      if (!isSaved && !requirement.isNew)
        yield* followUp(this, () => requirement.reload({ include: 'resource' }));

      return isSaved;
    },
  );
}
