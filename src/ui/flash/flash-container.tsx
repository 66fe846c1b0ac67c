import { useService } from '@core/services/use-service';
import type { Flash } from '@platform/flash/flash';
import { FlashMessages } from '@platform/flash/flash-messages';
import { useOverlayTranslation } from '@platform/translation/translated';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { mergeProps, useFocusWithin, useHover } from 'react-aria';
import { createPortal } from 'react-dom';
import { useTimeout } from '../motion/use-timeout';
import { cn } from '../theme/cn';
import { StyledFlash } from './styled-flash';

const EXIT_MS = 200;

/** A notice takes the place of the former one about its subject. Otherwise, a reply that the user has begun there would be lost. */
const keyOf = ({ id, options }: Flash) => options.subject ?? id;

/**
 * Shows the notices, also above an open dialog. The application needs it once. They lie in the lower right corner, above a page's
 * bar of buttons. If a dialog with buttons on the right is open, they lie on the left. On a phone they lie at the top, because
 * the keyboard and the main buttons are at the bottom. There, a short notice covers only the title bar.
 */
export const FlashContainer = observer(function FlashContainer() {
  const { queue } = useService(FlashMessages);
  const translation = useOverlayTranslation();

  // A notice that has left the queue stays here until it has faded.
  const [shown, setShown] = useState(queue);
  const added = queue.filter((flash) => !shown.includes(flash));
  if (added.length > 0)
    setShown([...shown.filter((flash) => !added.map(keyOf).includes(keyOf(flash))), ...added]);

  return createPortal(
    <section
      ref={translation}
      aria-label="Notices"
      data-notices
      aria-live="polite"
      data-react-aria-top-layer
      className="pointer-events-none fixed inset-0 z-60 flex flex-col px-3 pt-[max(0.25rem,env(safe-area-inset-top))] sm:top-title-bar sm:left-auto sm:w-118 sm:[body:has([data-dialog])_&]:right-auto sm:[body:has([data-dialog])_&]:left-0 sm:justify-end sm:pb-[max(4.375rem,var(--sticky-bar-height,0px))] print:hidden"
    >
      {shown.map((flash) => (
        <FlashSlot
          key={keyOf(flash)}
          flash={flash}
          isLeaving={!queue.includes(flash)}
          onGone={() => setShown((flashes) => flashes.filter((other) => other !== flash))}
        />
      ))}
    </section>,
    document.body,
  );
});

function FlashSlot({ flash, isLeaving, onGone }: { flash: Flash; isLeaving: boolean; onGone: () => void }) {
  const View = flash.options.view ?? StyledFlash;
  useTimeout(onGone, isLeaving ? EXIT_MS : null);

  // While somebody reads a notice or types in it, it must not disappear.
  const [hasFocus, setHasFocus] = useState(false);
  const { hoverProps, isHovered } = useHover({});
  const { focusWithinProps } = useFocusWithin({ onFocusWithinChange: setHasFocus });
  const isHeld = (isHovered || hasFocus) && !isLeaving;

  useEffect(() => {
    if (!isHeld) return undefined;

    flash.hold();

    return flash.release;
  }, [flash, isHeld]);

  return (
    <div
      role={flash.type === 'error' ? 'alert' : undefined}
      inert={isLeaving}
      {...mergeProps(hoverProps, focusWithinProps)}
      className={cn(
        'grid animate-flash-in transition-[grid-template-rows,opacity] duration-200',
        isLeaving ? 'grid-rows-[0fr] opacity-0' : 'grid-rows-[1fr]',
      )}
    >
      <div className="min-h-0 min-w-0 *:pointer-events-auto *:mb-2">
        <View flash={flash} />
      </div>
    </div>
  );
}
