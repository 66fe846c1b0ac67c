import type { Run } from '@core/tasks/run';
import { useRef } from 'react';

/**
 * A picked cost code takes a request or two before it is reported, and a quick Save would go out without it. Give
 * `onPicking` to the picker and `beforeValidate` to its form.
 */
export function usePendingPick() {
  const untilReported = useRef<() => Run<unknown>>(undefined);

  return {
    onPicking: (wait: () => Run<unknown>) => {
      untilReported.current = wait;
    },
    beforeValidate: () => untilReported.current?.(),
  };
}
