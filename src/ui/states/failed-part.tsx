import type { Loadable } from '@core/tasks/loadable';
import { observer } from 'mobx-react-lite';
import { ServerErrors, type ServerErrorsProps } from '../errors/server-errors';
import { useReloadOnReconnect } from './use-reload-on-reconnect';

interface Props extends Omit<ServerErrorsProps, 'errors' | 'onRetry'> {
  from: Pick<Loadable<unknown>, 'errors' | 'retry'>;
  /** The page's own load, whose failure speaks for both. */
  beside?: Pick<Loadable<unknown>, 'value'>;
}

/**
 * Says why a part of a page could not be loaded, beside all that could. Like what `Loaded` shows, it loads again once a lost
 * connection is back.
 */
export const FailedPart = observer(function FailedPart({ from, beside, ...props }: Props) {
  useReloadOnReconnect(from);
  if (beside && beside.value === undefined) return null;

  return <ServerErrors {...props} errors={from.errors} onRetry={from.retry} />;
});
