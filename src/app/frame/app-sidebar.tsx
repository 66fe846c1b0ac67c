import { Router } from '@core/router/router';
import { useService } from '@core/services/use-service';
import { PageCatalog } from '@features/shell/page-catalog/page-catalog';
import { useOverlayTranslation } from '@platform/translation/translated';
import { Sidebar } from '@session/layout/sidebar';
import { Btn } from '@ui/buttons/btn';
import { useMedia } from '@ui/layout/use-media';
import { useClosedByBack } from '@ui/overlays/open-overlays';
import { PanelLeft } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { Dialog, Modal, ModalOverlay } from 'react-aria-components';
import { OrganizationSwitcher } from './organization-switcher';
import { SidebarMenu } from './sidebar-menu';

function useIsDrawer(): boolean {
  const { isLg, isXl } = useMedia();

  return !isLg && !isXl;
}

/** The sidebar: a column beside the page, or on a narrow screen a drawer over it. */
export const AppSidebar = observer(function AppSidebar() {
  const sidebar = useService(Sidebar);
  const router = useService(Router);
  const { activeScope } = useService(PageCatalog);
  const isDrawer = useIsDrawer();
  const translation = useOverlayTranslation();

  useEffect(() => router.onDidTransition(() => void (sidebar.isDrawerOpen = false)), [router, sidebar]);
  useClosedByBack(isDrawer && sidebar.isDrawerOpen, () => (sidebar.isDrawerOpen = false));

  const content = (
    <>
      <OrganizationSwitcher scope={activeScope} />
      <SidebarMenu key={activeScope} scope={activeScope} />
    </>
  );

  if (!isDrawer) {
    return (
      sidebar.isVisible && (
        <aside
          aria-label="Sidebar"
          className="sticky top-0 flex h-dvh w-62 shrink-0 flex-col border-r bg-surface print:hidden"
        >
          {content}
        </aside>
      )
    );
  }

  return (
    <ModalOverlay
      isDismissable
      isOpen={sidebar.isDrawerOpen}
      onOpenChange={(isOpen) => (sidebar.isDrawerOpen = isOpen)}
      className="fixed inset-0 z-50 animate-fade-in bg-scrim"
    >
      <Modal
        ref={translation}
        className="h-full w-[min(19rem,85vw)] animate-sidebar-in border-r bg-surface shadow-overlay"
      >
        <Dialog
          aria-label="Sidebar"
          className="flex h-full flex-col pb-[env(safe-area-inset-bottom)] outline-none"
        >
          {content}
        </Dialog>
      </Modal>
    </ModalOverlay>
  );
});

export const SidebarToggle = observer(function SidebarToggle() {
  const sidebar = useService(Sidebar);

  return useIsDrawer() ? (
    <Btn
      variant="ghost"
      icon="menu"
      aria-label="Open the menu"
      tooltip=""
      onClick={() => (sidebar.isDrawerOpen = true)}
    />
  ) : (
    <Btn
      variant="ghost"
      size="sm"
      icon={PanelLeft}
      aria-label={sidebar.isVisible ? 'Hide the sidebar' : 'Show the sidebar'}
      onClick={sidebar.toggle}
    />
  );
});
