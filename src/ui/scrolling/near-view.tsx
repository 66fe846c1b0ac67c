import { useService } from '@core/services/use-service';
import { observer } from 'mobx-react-lite';
import { type FocusEvent, type HTMLAttributes, useCallback, useState } from 'react';
import { flushSync } from 'react-dom';
import { Printing } from '../print/printing';
import { cn } from '../theme/cn';
import { CONTROLS } from './controls';
import { NearViewWatcher } from './near-view-watcher';

/** If such an element were removed, the focus would be lost, or a menu would close. */
const IN_USE = ':focus, [aria-haspopup][aria-expanded="true"]';

interface NearViewProps extends HTMLAttributes<HTMLElement> {
  /** A guess in pixels, used until the children have been drawn and measured. */
  height: number;
  /** Stands in for the children, so that the browser's search and a screen reader still find the item. */
  placeholder: string;
  /** Keeps the children drawn, even far from the view. */
  isKept?: boolean;
  as?: 'div' | 'li';
}

/**
 * Draws its children only while they are near the view, and for printing. Otherwise, it is a single element of the same height.
 * The children lose their state each time. So keep outside them what the user has typed or unfolded.
 */
export const NearView = observer(function NearView(props: NearViewProps) {
  const { height, placeholder, isKept, as: Tag = 'div', className, children, ...attributes } = props;
  const watcher = useService(NearViewWatcher);
  const { isPrinting } = useService(Printing);
  const [isNear, setNear] = useState(false);
  const [measuredHeight, setMeasuredHeight] = useState<number>();
  const isDrawn = isNear || isKept || isPrinting;

  const watch = useCallback(
    (element: Element | null) => {
      if (!element) return;

      return watcher.watch(element, (isNearNow, heightNow) => {
        if (!isNearNow && element.firstElementChild && heightNow > 0) setMeasuredHeight(heightNow);
        setNear(isNearNow || !!element.querySelector(IN_USE));
      });
    },
    [watcher],
  );

  /** Tab stops at the placeholder. This then draws the children, and focuses the control that would have come next. */
  function drawAndFocus({ target, currentTarget, relatedTarget }: FocusEvent<HTMLElement>) {
    if (target !== currentTarget) return;

    flushSync(() => setNear(true));

    const order = relatedTarget ? currentTarget.compareDocumentPosition(relatedTarget) : 0;
    const isBackwards = order & Node.DOCUMENT_POSITION_FOLLOWING;
    [...currentTarget.querySelectorAll<HTMLElement>(CONTROLS)].at(isBackwards ? -1 : 0)?.focus();
  }

  return (
    <Tag
      {...attributes}
      ref={watch}
      tabIndex={isDrawn ? -1 : 0}
      style={isDrawn ? undefined : { height: measuredHeight ?? height }}
      className={cn(
        !isDrawn && 'shrink-0 truncate rounded-control bg-sunken p-2 text-xs text-ink-muted',
        className,
      )}
      onFocus={isDrawn ? undefined : drawAndFocus}
    >
      {isDrawn ? children : placeholder}
    </Tag>
  );
});
