import { Router } from '@core/router/router';
import { useService } from '@core/services/use-service';
import { FastMenu } from '@features/shell/fast-menu/fast-menu';
import { QuickSearch } from '@features/shell/fast-menu/quick-search';
import { Btn } from '@ui/buttons/btn';
import { onDemand } from '@ui/loading/on-demand';
import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent, useState } from 'react';

const FastMenuPanel = onDemand(
  async () => (await import('@features/home/fast-menu/fast-menu-panel')).FastMenuPanel,
  null,
);

const QuickMenu = onDemand(
  async () => (await import('@features/home/quick-menu/quick-menu')).QuickMenu,
  null,
);

/**
 * Closes the menu when the user arrives on another page, whichever link led there. It stays open in two cases, so that no typed
 * text is lost: if the page was already loading when the menu opened, or if only the query of the address changes.
 */
function useClosedOnArrival(isOpen: boolean, close: () => void): void {
  const router = useService(Router);
  const closeLatest = useEffectEvent(close);

  useEffect(() => {
    if (!isOpen) return undefined;
    const underWay = router.pending;

    return router.onDidTransition((transition) => {
      if (transition !== underWay && transition.from?.path !== transition.to.path) closeLatest();
    });
  }, [isOpen, router]);
}

/** Opens the quick menu, which is for the keyboard. So phones do not have it. */
export const QuickMenuOpener = observer(function QuickMenuOpener() {
  const { text, open, close } = useService(QuickSearch);
  useClosedOnArrival(text !== null, close);

  return (
    <>
      <Btn
        variant="ghost"
        size="sm"
        icon="table"
        aria-label="Quick menu"
        className="max-md:hidden"
        onClick={() => open()}
      />
      {text !== null && <QuickMenu initialText={text} onClose={close} />}
    </>
  );
});

/** The elements in which Escape has a meaning of its own. */
const OWN_ESCAPE = 'input, textarea, select, [contenteditable], [role=dialog], [role=menu], [role=listbox]';

/** Opens the fast menu, by its button, by Escape or for another screen. The menu's code loads when it first opens. */
export function FastMenuOpener({ hasButton }: { hasButton: boolean }) {
  const fastMenu = useService(FastMenu);
  /** The first text of the search field. Null while the menu is closed. */
  const [text, setText] = useState<string | null>(null);
  useClosedOnArrival(text !== null, () => setText(null));

  useEffect(() => fastMenu.listen((question = '') => setText(question)), [fastMenu]);

  useEffect(() => {
    const openOnEscape = (event: KeyboardEvent) => {
      const isTaken =
        event.defaultPrevented ||
        (event.target instanceof Element && event.target.closest(OWN_ESCAPE)) ||
        document.querySelector(
          '[role=dialog], [role=alertdialog], [role=menu], [role=listbox], [data-drag-cargo]',
        );

      if (event.key === 'Escape' && !isTaken) setText('');
    };

    document.addEventListener('keydown', openOnEscape);
    return () => document.removeEventListener('keydown', openOnEscape);
  }, []);

  return (
    <>
      {hasButton && (
        <Btn variant="ghost" size="sm" icon="search" aria-label="Go to" onClick={() => setText('')} />
      )}
      {text !== null && <FastMenuPanel initialText={text} onClose={() => setText(null)} />}
    </>
  );
}
