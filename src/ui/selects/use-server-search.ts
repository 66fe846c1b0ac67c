import { errorObjectsOf } from '@core/errors/server-error';
import type { Flow, Run } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { countOf } from '@lib/text/pluralize';

interface ServerSearchOptions {
  /** The shortest text that is searched for. */
  minLength?: number;
  /** Whether an empty search loads everything. */
  loadsAll?: boolean;
  /** The server is asked when the user has not typed for this many milliseconds. */
  debounce?: number;
}

interface Found<Item> {
  text?: string;
  records: readonly Item[];
  emptyText?: string;
}

/**
 * Returns the props with which a `RecordSelect` or `RecordMultiSelect` searches on the server. Call it in an `observer`. Nothing
 * loads until the list opens. `query` gets the text as it was typed, and whether it is the same as in the last search. Only its
 * latest response counts.
 */
export function useServerSearch<Item>(
  query: (text: string, isSameText: boolean) => Run<readonly Item[]> | Flow<readonly Item[]>,
  { minLength = 3, loadsAll = true, debounce = 300 }: ServerSearchOptions = {},
) {
  const searchTask = useTask({ policy: 'restartable' }, function* (typed: string): Flow<Found<Item>> {
    const text = typed.trim();

    if (text ? text.length < minLength : !loadsAll) {
      return { records: [], emptyText: `Type at least ${countOf(minLength, 'character')}` };
    }

    yield* sleep(debounce);

    try {
      return { text, records: yield* query(text, searchTask.lastValue?.text === text) };
    } catch (failure) {
      return {
        records: [],
        emptyText: `Search failed: ${errorObjectsOf(failure)[0]?.detail ?? 'no response'}`,
      };
    }
  });

  return {
    records: searchTask.lastValue?.records ?? [],
    emptyText: searchTask.lastValue?.emptyText,
    isLoading: searchTask.isRunning,
    onSearch: searchTask.start,
  };
}
