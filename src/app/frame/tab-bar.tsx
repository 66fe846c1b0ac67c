import { Link } from '@core/router/link';
import { useService } from '@core/services/use-service';
import { NotificationsToggle } from '@features/communications/notifications/notifications-toggle';
import { FastMenu } from '@features/shell/fast-menu/fast-menu';
import { Container } from '@session/layout/container';
import { Icon } from '@ui/icons/icon';
import { useMedia } from '@ui/layout/use-media';
import { observer } from 'mobx-react-lite';

const TAB =
  'flex h-14 flex-1 cursor-pointer flex-col items-center justify-center gap-0.5 text-xs text-ink-muted aria-[current=page]:text-accent-ink';

/** A phone's way to what is wanted most, in reach of the thumb. It takes room of its own below the page. */
export const TabBar = observer(function TabBar() {
  const { isTabBarVisible } = useService(Container);
  const fastMenu = useService(FastMenu);
  const { isXs, isSm } = useMedia();
  if (!isTabBarVisible || !(isXs || isSm)) return null;

  return (
    <nav
      id="tab-bar"
      aria-label="Tabs"
      className="sticky bottom-0 z-30 flex items-center border-t bg-surface pb-[env(safe-area-inset-bottom)] print:hidden"
    >
      <Link to="now" className={TAB}>
        <Icon name="calendar-check" size="lg" />
        Now
      </Link>
      <Link to="browse" className={TAB}>
        <Icon name="home" size="lg" />
        Home
      </Link>
      <button type="button" className={TAB} onClick={() => fastMenu.open()}>
        <Icon name="search" size="lg" />
        Find
      </button>
      <span className="flex flex-1 justify-center">
        <NotificationsToggle />
      </span>
    </nav>
  );
});
