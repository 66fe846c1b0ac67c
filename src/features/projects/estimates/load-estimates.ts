import { ServerError } from '@core/errors/server-error';
import type { RecordName } from '@core/store/record-types';
import type { Run } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { formatQuantity } from '@lib/numbers/format-quantity';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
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

/** The error for an estimate that a colleague has entered since the form was opened. An item has only one in each set. */
export function rivalError({ estimate, projectEstimateSet: set }: Rival): ServerError {
  const entered = joinPresent([formatQuantity(estimate?.mean), set?.name], ' in ');

  return new ServerError([
    { detail: `Somebody else has entered ${entered} meanwhile. Save once more to replace it.` },
  ]);
}
