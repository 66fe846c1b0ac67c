import type { WritableValues } from '@core/reactive/assign';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { trySave } from '@data/persistence/try-save';
import type { Query } from '@data/server/query';
import { Store } from '@data/store/store';

type LinkType = 'project-customer' | 'project-trucker' | 'project-subscription';

/** Loads a project's links to its customers, truckers or subscribers, and what a picker needs to add one. */
export function useProjectLinks<Type extends LinkType>(
  type: Type,
  projectId: string,
  query: Pick<Query, 'include' | 'meta'>,
  valuesFor: (partyId: string) => WritableValues<RecordOf<Type>>,
) {
  const store = useService(Store);
  const queryAll = useService(QueryAll);

  const load = useComputedTask(projectId, (project) =>
    queryAll.perform(type, { filter: { project }, ...query }),
  );
  const addTask = useTask({ policy: 'enqueue' }, function* (partyId: string) {
    yield* trySave(store.create(type, valuesFor(partyId)), undefined, query);
  });

  return {
    load,
    links: store.peekAll(type).filter((link) => link.projectId === projectId && isListed(link)),
    adderProps: { isLabelHidden: true, value: null, isDisabled: addTask.isRunning, onChange: addTask.start },
  };
}
