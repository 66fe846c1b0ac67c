import type { RecordOf } from '@core/store/record-types';
import { groupToMap } from '@lib/lists/group-by';
import type { Maybe } from '@lib/values/presence';

export type Objective = RecordOf<'objective'>;
export type KeyResult = RecordOf<'key-result'>;

/** A key result has no sales captain, and an objective no customer-success captain. */
export type Captain = 'owner' | 'salesResponsiblePerson' | 'customerSuccessResponsiblePerson';

/** Stands for "nobody" where a filter names a person. */
export const NOBODY = 'none';

const withoutSpaces = (text: Maybe<string>) => (text ?? '').toLowerCase().replace(/\s/g, '');

/** Objectives by what they are attached to. Their own lists of children may not have been loaded. */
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

  /** The objective and all that hangs on it: where it cannot be attached. */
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

  /** Whether a person, or nobody, has the part anywhere in the objective's branch. */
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

  /** "Nobody" looks no deeper than the objectives directly beneath. */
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

/** Stored data may attach an objective to itself, or to what hangs on it. Nothing could then be walked to its end. */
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
