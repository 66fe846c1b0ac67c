import type { RecordOf } from '@core/store/record-types';

type RootCause = RecordOf<'root-cause'>;

export interface RootCauseBranch {
  cause: RootCause;
  /** The causes that explain it further. */
  children: RootCauseBranch[];
}

/** The saved causes as a tree. One whose parent is gone stands at the top, so that it is not lost from view. */
export function rootCauseTree(allCauses: readonly RootCause[]): RootCauseBranch[] {
  const causes = allCauses.filter((cause) => !cause.isNew);
  const ids = new Set(causes.map(({ id }) => id));

  const branchOf = (cause: RootCause): RootCauseBranch => ({
    cause,
    children: causes.filter(({ rootCauseId }) => rootCauseId === cause.id).map(branchOf),
  });

  return causes.filter(({ rootCauseId }) => !ids.has(rootCauseId ?? '')).map(branchOf);
}
