import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { rereadOthers } from '@data/loading/reread-others';
import { Store } from '@data/store/store';
import { type Absence, absenceDuring, type Absences } from '@features/plans/crew-clashes/absences';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';

export type ReadOnlyLabor = RecordOf<'crew-requirement.read-only.labor-requirement'>;
export type ReadOnlyEquipment = RecordOf<'crew-requirement.read-only.equipment-requirement'>;
export type ReadOnlyRequirement = ReadOnlyLabor | ReadOnlyEquipment;

export type CrewView = 'both' | 'labor' | 'equipment';

export const CREW_VIEWS = [
  { value: 'both', label: 'Both' },
  { value: 'labor', label: 'Labor' },
  { value: 'equipment', label: 'Equipment' },
] as const;

export const CONFIRMATION_META = { crew_assignment_confirmation: 'current_user_can_update' };

const SHARED_INCLUDES = [
  'job-production-plan.customer',
  'resource-classification',
  'crew-assignment-confirmation',
  'time-sheet',
];

const INCLUDES = {
  labor: [...SHARED_INCLUDES, 'user', 'resource.user', 'resource.labor-classification'],
  equipment: [
    ...SHARED_INCLUDES,
    'resource.equipment-classification',
    'labor-requirement',
    'inbound-movement-requirement.origin',
    'inbound-movement-requirement.equipment',
    'outbound-movement-requirement.destination',
    'outbound-movement-requirement.equipment',
  ],
};

/** Returns the absence because of which a person or a machine cannot come to this work. */
export function absenceOf(requirement: ReadOnlyRequirement, absences: Maybe<Absences>): Absence | undefined {
  const { startAtEffective, endAtEffective } = requirement;

  return requirement.crewType === 'labor'
    ? absenceDuring(absences?.laborers, requirement.userId, startAtEffective, endAtEffective)
    : absenceDuring(absences?.equipment, requirement.resourceId, startAtEffective, endAtEffective);
}

export function loadReadOnlyCrew(owner: Owner, planId: string): Run<void> {
  return spawn(owner, function* () {
    yield* all([loadKind(owner, planId, 'labor'), loadKind(owner, planId, 'equipment')]);
  });
}

function loadKind(owner: Owner, planId: string, kind: 'labor' | 'equipment'): Run<void> {
  return spawn(owner, function* () {
    const returned = yield* queryCrew(owner, kind, { 'job-production-plan': planId });
    const shown = ofKind(readOnlyCrewOf(owner.use(Store), planId), kind);

    yield* rereadCrew(owner, { shown, returned });
  });
}

function queryCrew(owner: Owner, kind: 'labor' | 'equipment', filter: object): Run<ReadOnlyRequirement[]> {
  return owner.use(QueryAll).perform(`crew-requirement.read-only.${kind}-requirement`, {
    filter,
    include: INCLUDES[kind],
    meta: CONFIRMATION_META,
  });
}

/**
 * Reads the shown requirements again that a load did not return. A colleague may have removed them, or moved their plan, since
 * another screen loaded them.
 */
export function* rereadCrew(
  owner: Owner,
  { shown, returned }: Record<'shown' | 'returned', readonly ReadOnlyRequirement[]>,
): Flow {
  for (const kind of ['labor', 'equipment'] as const)
    yield* rereadOthers({ shown: ofKind(shown, kind), returned }, (ids) =>
      queryCrew(owner, kind, { id: ids.join(',') }),
    );
}

/** Returns a plan's crew: people first, then machines, each in the order in which they were added. */
export function readOnlyCrewOf(store: Store, planId: string): ReadOnlyRequirement[] {
  return [
    store.peekAll('crew-requirement.read-only.labor-requirement'),
    store.peekAll('crew-requirement.read-only.equipment-requirement'),
  ].flatMap((list: readonly ReadOnlyRequirement[]) =>
    sortBy(
      list.filter((each) => each.jobProductionPlanId === planId),
      ({ id }) => Number(id),
    ),
  );
}

/** The user's own place on the plan's crew. */
export function assignmentOf(store: Store, planId: string, userId: Maybe<string>): ReadOnlyLabor | undefined {
  return readOnlyCrewOf(store, planId)
    .filter((each) => each.crewType === 'labor')
    .find((each) => each.isAssigned && each.userId === userId);
}

/** Works with full records and light copies. The last part of the type's name tells the kind: "labor-requirement". */
export function ofKind<T extends { modelName: string }>(requirements: readonly T[], view: CrewView): T[] {
  return requirements.filter(
    ({ modelName }) => view === 'both' || modelName.split('.').at(-1)?.split('-')[0] === view,
  );
}
