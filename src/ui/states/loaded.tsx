import type { Loadable } from '@core/tasks/loadable';
import { observer } from 'mobx-react-lite';
import { type ReactNode, use } from 'react';
import { CARD_SURFACE, useIsInset } from '../cards/card-surface';
import { ServerErrors } from '../errors/server-errors';
import { LoadingRows } from '../loading/loading-rows';
import { EmptyState, type EmptyStateProps } from './empty-state';
import { FailedState } from './failed-state';
import { IsOutdated } from './listed-pages';
import { useReloadOnReconnect } from './use-reload-on-reconnect';

const NOT_FOUND: EmptyStateProps = {
  icon: 'search',
  title: 'Not found',
  description: 'It may have been deleted.',
};

interface LoadedProps<T> {
  from: Loadable<T>;
  /** Shown while it loads. By default, grey bars as labels and values. */
  skeleton?: ReactNode;
  /** Shown when the load returns nothing. */
  empty?: EmptyStateProps;
  isInset?: boolean;
  children: (value: NonNullable<T>) => ReactNode;
}

/** Shows one loaded thing, usually a record. It also shows the loading, the empty and the failed state. */
export const Loaded = observer(function Loaded<T>({
  from,
  skeleton,
  empty = NOT_FOUND,
  isInset,
  children,
}: LoadedProps<T>) {
  const surface = useIsInset(isInset) ? CARD_SURFACE : undefined;
  const { value, errors, retry } = from;
  const isOutdated = use(IsOutdated) || Boolean(from.isOutdated);
  useReloadOnReconnect(from);

  if (value != null) {
    return (
      <>
        <ServerErrors
          heading="This may be out of date"
          errors={errors}
          onRetry={retry}
          className={surface ? undefined : 'm-gutter'}
        />
        <IsOutdated value={isOutdated}>{children(value)}</IsOutdated>
      </>
    );
  }

  if (from.isLoading)
    return (
      skeleton ?? (
        <div className={surface}>
          <LoadingRows shape="details" count={5} />
        </div>
      )
    );
  if (errors.length > 0) return <FailedState errors={errors} onRetry={retry} className={surface} />;

  return <EmptyState {...empty} className={surface} />;
});
