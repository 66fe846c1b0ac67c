import { type RefreshProps, useRefreshWhileShown } from './use-refresh-while-shown';

/** `useRefreshWhileShown` as a component. Use it to pause the refresh of a panel at times, or to refresh several lists. */
export function RefreshWhileShown({ load, ...options }: RefreshProps): null {
  useRefreshWhileShown(load, options);
  return null;
}
