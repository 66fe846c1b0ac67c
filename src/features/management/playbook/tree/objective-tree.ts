import type { RecordOf } from '@core/store/record-types';
import { groupToMap } from '@lib/lists/group-by';
import type { Maybe } from '@lib/values/presence';

export type Objective = RecordOf<'objective'>;
export type KeyResult = RecordOf<'key-result'>;

/** An objective has no `customerSuccessResponsiblePerson`, and a key result has no `salesResponsiblePerson`. */
export type Captain = 'owner' | 'salesResponsiblePerson' | 'customerSuccessResponsiblePerson';

/** The value of a filter that finds objectives without a person in that role. */
export const NOBODY = 'none';

const withoutSpaces = (text: Maybe<string>) => (text ?? '').toLowerCase().replace(/\s/g, '');

/** Finds the objectives beneath another one. It does not use their own lists of children, which may not be loaded. */
export class ObjectiveTree {
  readonly #byParent: Map<string, Objective[]>;

  constructor(objectives: readonly Objective[]) {
    const saved = objectives.filter(({ isNew, isDeleted }) => !isNew && !isDeleted);
    const isCircular = circlesAmong(saved);

    this.#byParent = groupToMap(
      saved.filter((each) => !isCircular(each)),
      ({ parentModelName, parentId }) => `${parentModelName ?? ''}/${parentId ?? ''}`,
    );
  }

  childrenOf({ modelName, id }: Objective | KeyResult): readonly Objective[] {
    return this.#byParent.get(`${modelName}/${id}`) ?? [];
  }

  /** Returns the objective with everything beneath it. None of these can become its parent. */
  branchOf(objective: Objective): (Objective | KeyResult)[] {
    const own = [objective, ...objective.keyResults];

    return [...own, ...own.flatMap((each) => this.childrenOf(each).flatMap((child) => this.branchOf(child)))];
  }

  matchesSearch(objective: Objective, typed: string): boolean {
    const text = withoutSpaces(typed);
    if (text.length < 2) return true;

    const { label, description, keyResults } = objective;
    return (
      [label, description, ...keyResults.map((keyResult) => keyResult.label)].some((each) =>
        withoutSpaces(each).includes(text),
      ) || this.childrenOf(objective).some((child) => this.matchesSearch(child, text))
    );
  }

  /** Returns true if the person has this role in the objective or anywhere beneath it. `NOBODY` finds a role that nobody has. */
  matchesPerson(objective: Objective, person: string, part: Captain): boolean {
    const userId = person === NOBODY ? null : person;
    const matches = (child: Objective) => this.matchesPerson(child, person, part);

    return (
      (part !== 'customerSuccessResponsiblePerson' && captainId(objective, part) === userId) ||
      objective.keyResults.some(
        (keyResult) =>
          (part !== 'salesResponsiblePerson' && captainId(keyResult, part) === userId) ||
          this.childrenOf(keyResult).some(matches),
      ) ||
      this.childrenOf(objective).some(matches)
    );
  }

  /**
   * Returns true if the person is customer-success captain in the objective or beneath it. `NOBODY` looks only one level down.
   */
  matchesCustomerSuccess(objective: Objective, person: string): boolean {
    const part = 'customerSuccessResponsiblePerson';
    const lacksCaptain = ({ keyResults }: Objective) =>
      keyResults.some((keyResult) => !captainId(keyResult, part));

    return person === NOBODY
      ? [objective, ...this.childrenOf(objective)].some(lacksCaptain)
      : objective.keyResults.some((keyResult) => captainId(keyResult, part) === person) ||
          this.childrenOf(objective).some((child) => this.matchesPerson(child, person, part));
  }
}

/** Finds objectives that are beneath themselves. Stored data may have such circles, and following them would never end. */
function circlesAmong(objectives: readonly Objective[]): (objective: Objective) => boolean {
  const byId = new Map(objectives.map((each) => [each.id, each]));
  const byKeyResult = new Map(objectives.flatMap((each) => each.keyResults.map(({ id }) => [id, each])));
  const above = ({ parentModelName, parentId }: Objective) =>
    (parentModelName === 'key-result' ? byKeyResult : byId).get(parentId ?? '');

  return (objective) => {
    const passed = new Set<Objective>();
    for (let each = above(objective); each && !passed.has(each); each = above(each)) {
      if (each === objective) return true;
      passed.add(each);
    }

    return false;
  };
}

function captainId(record: Objective | KeyResult, part: Captain): string | null {
  const ids: Partial<Record<Captain, string | null>> = {
    owner: record.ownerId,
    ...('objectiveId' in record
      ? { customerSuccessResponsiblePerson: record.customerSuccessResponsiblePersonId }
      : { salesResponsiblePerson: record.salesResponsiblePersonId }),
  };

  return ids[part] ?? null;
}

const NOT_STARTED = ['unknown', 'not_started', 'completed', 'abandoned'];

export function matchesStatus({ status }: Objective, wanted: string): boolean {
  if (wanted === 'started') return !NOT_STARTED.includes(status ?? 'unknown');
  if (wanted === 'not_completed') return status !== 'completed';

  return status === wanted;
}
