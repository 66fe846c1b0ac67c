import { errorObjectsOf, ServerError } from '@core/errors/server-error';
import type { Flow } from '@core/tasks/run';
import { uniqBy } from '@lib/lists/uniq';

/** Runs all steps one after another, even if some are refused. Then it fails with all the refusals. */
export function* saveEach(steps: readonly (() => Flow<unknown>)[]): Flow {
  const failures: unknown[] = [];

  for (const step of steps) {
    try {
      yield* step();
    } catch (failure) {
      failures.push(failure);
    }
  }

  if (failures.length > 0) throw new ServerError(uniqBy(errorObjectsOf(failures), 'detail'));
}
