import { useService } from '@core/services/use-service';
import { ScrollManager } from '@session/layout/scroll-manager';
import { observer } from 'mobx-react-lite';
import { createPortal } from 'react-dom';
import { Btn } from '../buttons/btn';
import { useMedia } from '../layout/use-media';
import { cn } from '../theme/cn';

/** Floats over a long page and jumps to its bottom, or from near there back to its top. On a phone it would lie on the fields. */
export const ScrollButton = observer(function ScrollButton() {
  const manager = useService(ScrollManager);
  const { isNearBottom } = manager;
  const isPhone = useMedia().isXs;
  const showScrollButton = manager.showScrollButton && (manager.isScrolling || !isPhone);

  return createPortal(
    <div
      inert={!showScrollButton}
      className={cn(
        'fixed right-2.5 bottom-17.5 z-30 transition-opacity duration-300',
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
