import type { Flow } from '@core/tasks/run';
import { useRef } from 'react';

/**
 * A picked cost code takes a request or two before it is reported, and a quick Save would go out without it, or after its refusal. Give
 * `onPicking` to the picker and `beforeValidate` to its form.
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
