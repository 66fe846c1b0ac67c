import type { RecordOf } from '@core/store/record-types';

type RootCause = RecordOf<'root-cause'>;

export interface RootCauseBranch {
  cause: RootCause;
  children: RootCauseBranch[];
}

/** Returns the saved causes as a tree. If the parent of a cause was deleted, the cause moves to the top. */
export function rootCauseTree(allCauses: readonly RootCause[]): RootCauseBranch[] {
  const causes = allCauses.filter((cause) => !cause.isNew);
  const ids = new Set(causes.map(({ id }) => id));

  const branchOf = (cause: RootCause): RootCauseBranch => ({
    cause,
    children: causes.filter(({ rootCauseId }) => rootCauseId === cause.id).map(branchOf),
  });

  return causes.filter(({ rootCauseId }) => !ids.has(rootCauseId ?? '')).map(branchOf);
}
