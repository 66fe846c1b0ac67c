import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { Fetch } from '@data/persistence/fetch';
import { Store } from '@data/store/store';
import { CrewAssignmentTasks } from '@features/crews/assigning/crew-assignment-tasks';
import { loadSchedule, startingOn } from '@features/crews/schedules/load-schedule';
import { type Absences, loadAbsences } from '@features/plans/crew-clashes/absences';
import { type CrewAbsences, CrewClashes } from '@features/plans/crew-clashes/crew-clashes';
import { joinPresent } from '@lib/text/join';
import { compact } from '@lib/values/presence';
import { isActiveOn } from '@records/credentials/is-active-on';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { LaborerLoader } from '@records/crews/laborer-loader';
import { EquipmentLoader } from '@records/equipment/equipment-loader';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Drag } from '@ui/drag/drag';
import type { Drop } from '@ui/drag/drop';
import type { CrewScheduler } from '../scheduler/crew-scheduler';
import {
  candidatesFor,
  type CrewMember,
  crewMembersOf,
  isAssignableCandidate,
  narrowMembers,
  type Resource,
} from './crew-members';

/** The user drags a requirement to a person, or a person to a requirement. */
type Cargo = { requirement: AssignableRequirement } | { member: CrewMember };

const nameOf = (cargo: Cargo) =>
  'member' in cargo
    ? (cargo.member.resources[0].nickname ?? 'Unnamed')
    : (cargo.requirement.resourceClassification?.name ?? 'Requirement');

/** The first and the last day of a requirement. */
function daysOf({ startOnEffective: first, endOnEffective }: AssignableRequirement) {
  return [first, endOnEffective ?? first] as const;
}

/** Assigns the people and machines of the side list to the requirements of the plans. */
export class Assignments extends ViewState<{ scheduler: CrewScheduler }> {
  readonly drag = new Drag<Cargo>(nameOf);

  @tracked accessor searchQuery = '';
  @tracked accessor credentialId = '';
  @tracked accessor isHidingAssigned = false;
  @tracked accessor editedRequirement: AssignableRequirement | null = null;
  /** Increase this to load the absences again. */
  @tracked accessor absenceVersion = 0;

  /** The credentials of the chosen kind, also expired ones. Null if the user has chosen none. */
  readonly credentials = computedTask(
    this,
    () => this.credentialId,
    function* (id): Flow<readonly RecordOf<'user-credential'>[] | null> {
      if (!id) return null;

      return yield* this.use(QueryAll).perform('user-credential', {
        filter: { 'user-credential-classification': id },
      });
    },
  );

  readonly absences = computedTask(
    this,
    () => ({ ...this.props.scheduler.props.screen.days, version: this.absenceVersion }),
    function* (days): Flow<Absences> {
      const { customerId } = this.props.scheduler.props;

      return yield* loadAbsences(this, days, customerId);
    },
  );

  /** The work of all business units. The plans on the page may be of one unit, but its people may work for another. */
  private readonly workOfAllUnits = computedTask(
    this,
    () => ({
      ...this.props.scheduler.props.screen.days,
      unit: this.props.scheduler.props.screen.businessUnit,
    }),
    function* ({ unit, ...days }): Flow<AssignableRequirement[]> {
      if (!unit) return [];

      const { customerId: customer } = this.props.scheduler.props;
      const query = { filter: { ...startingOn(days), customer, has_resource: true } };

      return (yield* all([
        loadSchedule(this.use(QueryAll), 'labor', query),
        loadSchedule(this.use(QueryAll), 'equipment', query),
      ])).flat();
    },
  );

  override setUp(): void {
    this.watch(
      () => this.drag.cargo,
      (cargo) => {
        if (!cargo) return;
        if ('member' in cargo) this.fetchAssignmentCandidatesForResource.start(cargo.member);
        else this.use(CrewAssignmentTasks).fetchAssignmentCandidatesForRequirement.start(cargo.requirement);
      },
    );
  }

  /** Asks the server which of the visible requirements this person or machine may fill. */
  readonly fetchAssignmentCandidatesForResource = task(
    this,
    { policy: 'restartable' },
    function* ({ crewType, resources }: CrewMember): Flow {
      const classificationIds = new Set(resources.map((resource) => resource.classificationId));
      const requirements = this.requirementsOnShow.filter(
        (each) => each.crewType === crewType && classificationIds.has(each.classificationId),
      );
      const [first] = requirements;
      if (!first) return;

      const found = yield* this.use(Fetch).metaForCollection(
        first.fullModelName,
        requirements.map(({ id }) => id),
        'assignment_candidates',
      );
      const byId = new Map(found.map(({ id, meta }) => [id, meta.assignment_candidates]));

      for (const requirement of requirements)
        requirement.mergeMeta({ assignment_candidates: byId.get(requirement.id) ?? [] });
    },
  );

  /** The crews of the customer and of its branch. */
  get sources() {
    const { branchId } = this.use(NavHierarchy);
    const { customerId } = this.props.scheduler.props;

    return [
      this.use(LaborerLoader).forCrewsOf(customerId, branchId),
      this.use(EquipmentLoader).forBranch(branchId),
    ];
  }

  @cached get members(): CrewMember[] {
    const { branchId } = this.use(NavHierarchy);
    const { customerId } = this.props.scheduler.props;
    const isOurs = ({ organizationModelName: kind, organizationId: id }: Resource) =>
      kind === 'customer' ? id === customerId : kind === 'broker' && id === branchId;

    return crewMembersOf(
      this.sources.flatMap((list): readonly Resource[] => list.value ?? []).filter(isOurs),
    );
  }

  /** The people and machines that have work on these days, also on plans that the filters hide. */
  @cached get assignedIdentifiers(): ReadonlySet<string> {
    const { startOn, endOn } = this.props.scheduler.props.screen.days;
    const { value: others = [] } = this.workOfAllUnits;

    const working = [...this.heldRequirements, ...others].filter((each) => {
      const { isAssigned, jobProductionPlan: plan } = each;
      if (!isAssigned || !plan || isCalledOff(plan)) return false;

      const [first, last] = daysOf(each);
      return first && last && first <= endOn && startOn <= last;
    });
    return new Set(working.map((each) => `${each.crewType}/${each.resource?.resourceIdentifier ?? ''}`));
  }

  /** Returns why the person or machine on this requirement is not free, such as "Also on Elm Court". */
  clashesOf(requirement: AssignableRequirement): string[] {
    return this.use(CrewClashes).of(requirement, this.away);
  }

  /** Cached, because every place reads it. */
  @cached private get away(): CrewAbsences {
    return this.absences.current.value ?? { laborers: [], equipment: [] };
  }

  /** The user ids of people whose credential is valid on all visible days. */
  @cached private get credentialHolders(): ReadonlySet<string> | null {
    const { startOn, endOn } = this.props.scheduler.props.screen.days;
    const valid = this.credentials.current.value?.filter(
      (each) => isActiveOn(each, startOn) && isActiveOn(each, endOn),
    );

    return valid ? new Set(compact(valid.map(({ userId }) => userId))) : null;
  }

  isAway({ crewType, identifier }: CrewMember): boolean {
    const { laborers, equipment } = this.away;

    return (crewType === 'labor' ? laborers : equipment).some(({ resourceId }) => resourceId === identifier);
  }

  /** While the user drags a requirement, these are the people who may fill it. Otherwise, they are all who pass the filters. */
  @cached get offeredMembers(): CrewMember[] {
    const { members, searchQuery } = this;
    const { cargo } = this.drag;
    if (cargo && 'requirement' in cargo) return candidatesFor(cargo.requirement, members, searchQuery);

    const {
      resourceType,
      resourceCrewType,
      selectedCrewClassification: classificationId,
    } = this.props.scheduler.props.screen;
    const hidden = this.isHidingAssigned ? this.assignedIdentifiers : new Set<string>();

    return narrowMembers(
      members.filter(({ crewType }) => !resourceType || crewType === resourceCrewType),
      {
        searchQuery,
        classificationId: resourceType && classificationId,
        hidden,
        credentialHolders: this.credentialHolders,
      },
    );
  }

  dropsOnRequirement(cargo: Cargo, requirement: AssignableRequirement): Drop[] {
    return 'member' in cargo ? this.assign(requirement, cargo.member) : [];
  }

  dropsOnMember(cargo: Cargo, member: CrewMember): Drop[] {
    return 'requirement' in cargo ? this.assign(cargo.requirement, member) : [];
  }

  private assign(requirement: AssignableRequirement, member: CrewMember): Drop[] {
    const resource =
      member.crewType === requirement.crewType &&
      member.resources.find((each) => isAssignableCandidate(requirement, each));
    if (!resource) return [{ label: this.whyNot(requirement, member) }];

    return [
      {
        label: joinPresent(['Assign', resource.nickname, 'to', requirement.jobProductionPlan?.label]),
        perform: () => this.assignTask.start(resource, requirement),
      },
    ];
  }

  /** Then loads the plan again, because a colleague may have moved or cancelled it since the page was opened. */
  private readonly assignTask = task(
    { app: this.app },
    function* (resource: Resource, requirement: AssignableRequirement): Flow {
      yield* this.app.use(CrewAssignmentTasks).assignRequirementTask.perform(resource, requirement);
      if (requirement.jobProductionPlan) yield* orIfFailed(requirement.jobProductionPlan.reload(), null);
    },
  );

  private whyNot(requirement: AssignableRequirement, { crewType, resources }: CrewMember): string {
    const { isAssigned, resource, resourceClassification, classificationId } = requirement;
    const name = resources[0].nickname ?? 'Unnamed';
    const isOfKind =
      crewType === requirement.crewType &&
      resources.some((each) => each.classificationId === classificationId);

    if (!isOfKind) return `${name} is no ${resourceClassification?.name ?? 'match'}`;
    if (isAssigned) return `${resource?.nickname ?? 'Somebody'} has this place`;

    const isAsking =
      this.fetchAssignmentCandidatesForResource.isRunning ||
      this.use(CrewAssignmentTasks).fetchAssignmentCandidatesForRequirement.isRunning;
    return isAsking ? `Asking whether ${name} is free…` : `${name} is booked, away or not certified then`;
  }

  /** The requirements of the visible plans. Those of a night job end on the next day, which may be hidden. */
  private get requirementsOnShow(): AssignableRequirement[] {
    const plans = new Set<unknown>(this.props.scheduler.plans);

    return this.heldRequirements.filter(({ jobProductionPlan }) => plans.has(jobProductionPlan));
  }

  private get heldRequirements(): AssignableRequirement[] {
    const store = this.use(Store);
    const held: AssignableRequirement[] = [
      ...store.peekAll('crew-assignment-only.labor-requirement'),
      ...store.peekAll('crew-assignment-only.equipment-requirement'),
    ];

    return held.filter(({ isNew }) => !isNew);
  }
}
