import { useService } from '@core/services/use-service';
import { Clock } from '@platform/clock/clock';
import { Page } from '@platform/page/page';
import { reaction } from 'mobx';
import { useEffect, useReducer } from 'react';
import { useRepeater } from './use-repeater';

/** Returns the present time. The view is drawn again at this interval, and when the user returns to the page. */
export function useNow(frequency = 60_000): Date {
  const page = useService(Page);
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  useRepeater(redraw, frequency);

  // The timer stands still while a phone sleeps. In the morning, the page would go on with yesterday for up to a minute.
  useEffect(
    () =>
      reaction(
        () => page.isHidden,
        (isHidden) => isHidden || redraw(),
      ),
    [page],
  );

  return useService(Clock).now();
}
