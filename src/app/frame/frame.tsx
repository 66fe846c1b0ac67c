import { Outlet } from '@core/router/outlet';
import { Router } from '@core/router/router';
import { useService } from '@core/services/use-service';
import { pagePartTarget } from '@features/shell/tours/tour-target';
import { usePullToRefresh } from '@platform/pull-to-refresh/use-pull-to-refresh';
import { Translated } from '@platform/translation/translated';
import { Container } from '@session/layout/container';
import { Sidebar } from '@session/layout/sidebar';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { onDemand } from '@ui/loading/on-demand';
import { PagePartFrame } from '@ui/page/page-part';
import { ScrollButton } from '@ui/scrolling/scroll-button';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect } from 'react';
import { AppSidebar } from './app-sidebar';
import { AppTitleBar } from './app-title-bar';
import { NetworkUnavailableNotifier } from './network-unavailable-notifier';
import { Notifications } from './notifications';
import { SessionBanners } from './session-banners';
import { TabBar } from './tab-bar';
import { focusContent, useArrivalFocus } from './use-arrival-focus';

const TourPlayer = onDemand(async () => (await import('@features/shell/tours/tour-player')).TourPlayer, null);

/**
 * The frame around every screen, with title bar and sidebar. The screen keeps its place in the tree even if the frame is hidden,
 * so it keeps its state.
 */
export const Frame = observer(function Frame() {
  const router = useService(Router);
  const container = useService(Container);
  const sidebar = useService(Sidebar);
  const { user, isDriver, isLaborer } = useService(SessionUser);
  const pullToRefresh = usePullToRefresh({ isMainContainer: true });

  const isInside = Boolean(user && router.current) && !router.isActive('login') && !router.isActive('logout');
  const isFramed = isInside && !container.isFullScreenMode;

  // Set the title bar's height on the top element, so that overlays and measuring code see it too.
  useLayoutEffect(() => {
    document.documentElement.toggleAttribute('data-framed', isFramed);
  }, [isFramed]);

  useArrivalFocus();

  return (
    <div className="flex min-h-dvh">
      <Translated>
        {isFramed && (
          <Btn variant="primary" className="fixed top-2 left-2 z-60 not-focus:sr-only" onClick={focusContent}>
            Skip to content
          </Btn>
        )}
        {isFramed && <AppSidebar />}
      </Translated>

      <div className="flex min-w-0 grow flex-col">
        <Translated>
          {isFramed && <AppTitleBar />}
          {isFramed && <SessionBanners />}
          <NetworkUnavailableNotifier />
        </Translated>

        <main
          ref={pullToRefresh}
          tabIndex={-1}
          style={isFramed ? { maxWidth: container.maxWidth } : undefined}
          className="mx-auto w-full grow outline-none"
        >
          <PagePartFrame value={pagePartTarget}>
            {/* Only drivers and laborers get translations. The office uses the words that its companies have agreed on. */}
            <Translated disabled={!isDriver && !isLaborer}>
              <Outlet key={sidebar.reopenCount} />
            </Translated>
          </PagePartFrame>
        </main>

        <Translated>{isFramed && <TabBar />}</Translated>
      </div>

      <Translated>
        {isFramed && <ScrollButton />}
        {isFramed && <Notifications />}
        {isFramed && <TourPlayer />}
      </Translated>
    </div>
  );
});
