import { useService } from '@core/services/use-service';
import { Clock } from '@platform/clock/clock';
import { useReducer } from 'react';
import { useRepeater } from './use-repeater';

/** Returns the present time. The view is drawn again at this interval. */
export function useNow(frequency = 60_000): Date {
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  useRepeater(redraw, frequency);

  return useService(Clock).now();
}
