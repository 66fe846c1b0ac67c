import type { RecordName } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { formatQuantity } from '@lib/numbers/format-quantity';
import { joinPresent } from '@lib/text/join';
import { compact, type Maybe } from '@lib/values/presence';
import type { RivalCheck } from '@ui/forms/rival-check';
import type { EstimateKind, EstimateParent } from './estimate-parent';

/** Loads an item's estimates of one kind, in all sets. */
export function loadEstimates(parent: EstimateParent, kind: EstimateKind): Run<unknown> {
  const { modelName, id } = parent;

  return parent.use(QueryAll).perform(`${modelName}-${kind}` as RecordName, {
    filter: { [modelName]: id },
    include: `${modelName},project-estimate-set,created-by`,
  });
}

interface Rival {
  estimate?: Maybe<{ mean?: Maybe<number> }>;
  projectEstimateSet: Maybe<{ name: Maybe<string> }>;
}

/**
 * Fails once if a colleague has entered the estimate since the form was opened, because an item has only one in each set. `find`
 * returns it from the store.
 */
export function expectNoRival(
  rivals: RivalCheck,
  parent: EstimateParent,
  kind: EstimateKind,
  find: () => (Rival & { id: string }) | undefined,
): Flow {
  return rivals.run(
    function* () {
      yield* loadEstimates(parent, kind);
      return compact([find()]);
    },
    ([theirs]) => {
      const entered = joinPresent(
        [formatQuantity(theirs?.estimate?.mean), theirs?.projectEstimateSet?.name],
        ' in ',
      );
      return `Somebody else has entered ${entered} meanwhile. Save once more to replace it.`;
    },
  );
}
