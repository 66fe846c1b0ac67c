import type { Loadable } from '@core/tasks/loadable';
import { observer } from 'mobx-react-lite';
import { ServerErrors, type ServerErrorsProps } from '../errors/server-errors';
import { useReloadOnReconnect } from './use-reload-on-reconnect';

interface Props extends Omit<ServerErrorsProps, 'errors' | 'onRetry'> {
  from: Pick<Loadable<unknown>, 'errors' | 'retry'>;
  /** The page's main load. If that fails, only its error shows. */
  beside?: Pick<Loadable<unknown>, 'value'>;
}

/** Shows why one part of a page could not be loaded. When a lost connection is back, it loads again. */
export const FailedPart = observer(function FailedPart({ from, beside, ...props }: Props) {
  useReloadOnReconnect(from);
  if (beside && beside.value === undefined) return null;

  return <ServerErrors {...props} errors={from.errors} onRetry={from.retry} />;
});
