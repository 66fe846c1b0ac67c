import type { Flow } from '@core/tasks/run';
import { useRef } from 'react';

/**
 * Lets a form wait for a cost code that the user has just picked. The picker may need two requests for it, and a quick submit
 * would leave it out. Give `onPicking` to the picker, and `beforeValidate` to its form.
 */
export function usePendingPick() {
  const untilReported = useRef<() => Flow>(undefined);

  function onPicking(wait: () => Flow): void {
    untilReported.current = wait;
  }

  function* beforeValidate(): Flow {
    if (untilReported.current) yield* untilReported.current();
  }

  return { onPicking, beforeValidate };
}
