import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';

/** The names of trailer classes by their ids. Those that are not held yet come in one request. */
export function useTrailerClassNames(classIds: readonly string[]): (id: string) => string {
  const store = useService(Store);
  const type = 'trailer-classification';

  const classes = useComputedTask(classIds, function* (ids) {
    const missing = ids.filter((id) => !store.peek(type, id));
    if (missing.length > 0) yield* store.query(type, { filter: { id: missing.join(',') } });

    return ids.map((id) => store.peek(type, id));
  });

  return (id) => classes.value?.find((found) => found?.id === id)?.name ?? 'Loading...';
}
