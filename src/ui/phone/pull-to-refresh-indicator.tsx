import { useService } from '@core/services/use-service';
import { PullToRefresh } from '@platform/pull-to-refresh/pull-to-refresh';
import { observer } from 'mobx-react-lite';
import { Icon } from '../icons/icon';
import { cn } from '../theme/cn';

/** The arrow that follows when the user pulls the page down to refresh it. The frame of the page has one. */
export const PullToRefreshIndicator = observer(function PullToRefreshIndicator() {
  const { progress, isRefreshing } = useService(PullToRefresh);
  if (progress === 0) return null;

  return (
    <div
      className={cn(
        'pointer-events-none fixed top-title-bar left-1/2 z-50 grid size-12 place-items-center rounded-full border bg-raised shadow-md',
        progress < 1 ? 'text-ink-subtle' : 'text-accent-ink',
      )}
      style={{ translate: `-50% ${progress * 2}rem`, rotate: `${progress}turn`, opacity: progress }}
    >
      <Icon name="refresh" className={cn('size-[2em]', isRefreshing && 'animate-spin')} />
    </div>
  );
});
