import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { RootCauseBranch } from '@records/incidents/root-cause-tree';
import { followUp } from '@ui/forms/follow-up';
import type { Incident } from './incident-props';

type RootCause = RecordOf<'root-cause'>;

/** Takes the findings from one incident to another. It copies the root causes, and moves the action items. */
export function* moveFindings(from: Incident, to: Incident): Flow {
  const items = yield* from.use(QueryAll).perform('action-item', {
    filter: { 'source-type': 'Incident', incident: from.id },
    include: 'root-cause,source',
    only: (item) => item.isIncidentSource && item.sourceId === from.id,
  });
  const copies = new Map<string, RootCause>();
  yield* copyCauses(from.rootCauseTrail, to, null, copies);

  yield* trySave(items, ({ rootCauseId }) => {
    const rootCause = copies.get(rootCauseId ?? '');
    return { source: to, ...(rootCause && { rootCause }) };
  });

  if (items.length + copies.size > 0)
    yield* followUp(to, () => to.reload({ include: 'root-causes,action-items' }));
}

function* copyCauses(
  branches: readonly RootCauseBranch[],
  incident: Incident,
  rootCause: RootCause | null,
  copies: Map<string, RootCause>,
): Flow {
  for (const { cause, children } of branches) {
    const { title, description, isTriaged } = cause;
    const copy = incident.use(Store).create('root-cause', { incident, rootCause });
    if (!(yield* trySave(copy, { title, description, isTriaged }))) continue;

    copies.set(cause.id, copy);
    yield* copyCauses(children, incident, copy, copies);
  }
}
