import { useService } from '@core/services/use-service';
import { useOverlayTranslation } from '@platform/translation/translated';
import { ScrollManager } from '@session/layout/scroll-manager';
import { observer } from 'mobx-react-lite';
import { createPortal } from 'react-dom';
import { Btn } from '../buttons/btn';
import { useMedia } from '../layout/use-media';
import { cn } from '../theme/cn';

/**
 * Floats over a long page and jumps to its bottom. Near the bottom, it jumps to the top. On a phone it would cover the fields, so
 * it shows only while the page scrolls.
 */
export const ScrollButton = observer(function ScrollButton() {
  const manager = useService(ScrollManager);
  const { isNearBottom } = manager;
  const isPhone = useMedia().isXs;
  const translation = useOverlayTranslation();
  const showScrollButton = manager.showScrollButton && (manager.isScrolling || !isPhone);

  return createPortal(
    <div
      ref={translation}
      inert={!showScrollButton}
      className={cn(
        // On a phone, the button must not cover the ends of rows and the arrows of selects, which are at the right edge.
        'fixed right-2.5 bottom-[max(4.375rem,calc(var(--tab-bar-height,0px)+var(--sticky-bar-height,0px)+0.5rem))] z-30 transition-opacity duration-300 max-sm:right-1/2 max-sm:translate-x-1/2',
        !showScrollButton && 'opacity-0',
      )}
    >
      <Btn
        size="lg"
        variant="secondary"
        icon={isNearBottom ? 'arrow-up' : 'arrow-down'}
        aria-label={isNearBottom ? 'Scroll to the top' : 'Scroll to the bottom'}
        className="rounded-full shadow-overlay"
        onClick={() => (isNearBottom ? manager.scrollToTop() : manager.scrollToBottom())}
      />
    </div>,
    document.body,
  );
});
