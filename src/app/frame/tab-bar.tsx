import { Link } from '@core/router/link';
import { useService } from '@core/services/use-service';
import { Attention } from '@features/communications/notifications/attention';
import { NotificationCounter } from '@features/communications/notifications/notification-counter';
import { FastMenu } from '@features/shell/fast-menu/fast-menu';
import { Icon } from '@ui/icons/icon';
import { observer } from 'mobx-react-lite';
import { useHasTabBar } from './use-has-tab-bar';

const TAB =
  'flex h-14 min-w-0 flex-1 cursor-pointer flex-col items-center justify-center gap-0.5 text-xs text-ink-muted aria-[current=page]:text-accent-ink';

/** The bar at the bottom of a phone, with the actions that users need most. The page ends above it. */
export const TabBar = observer(function TabBar() {
  const fastMenu = useService(FastMenu);
  if (!useHasTabBar()) return null;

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
      <NotificationsTab />
    </nav>
  );
});

const NotificationsTab = observer(function NotificationsTab() {
  const { count, label, isOpen, toggle } = useService(Attention);

  return (
    <button type="button" aria-label={label} aria-expanded={isOpen} className={TAB} onClick={toggle}>
      <span className="relative">
        <Icon name="bell" size="lg" />
        {count ? <NotificationCounter count={count} className="absolute -top-2 left-1/2" /> : null}
      </span>
      <span className="max-w-full truncate">Notifications</span>
    </button>
  );
});
