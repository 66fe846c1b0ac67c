import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { FindAndLoadMissing } from '@data/caches/find-and-load-missing';

/** Returns a function that names a trailer class by its id. Classes that the store lacks are loaded in one request. */
export function useTrailerClassNames(classIds: readonly string[]): (id: string) => string {
  const loader = useService(FindAndLoadMissing);

  const classes = useComputedTask(classIds, (ids) => loader.all('trailer-classification', ids));

  return (id) => classes.value?.find((found) => found.id === id)?.name ?? 'Loading...';
}
