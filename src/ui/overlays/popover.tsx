import { useOverlayTranslation } from '@platform/translation/translated';
import { use } from 'react';
import {
  Popover as AriaPopover,
  type PopoverProps as AriaPopoverProps,
  OverlayTriggerStateContext,
} from 'react-aria-components';
import { useWayBack } from '../focus/way-back';
import { cn } from '../theme/cn';
import { FreshSurface } from './fresh-surface';
import { useClosedByBack } from './open-overlays';

interface PopoverProps extends Omit<AriaPopoverProps, 'className'> {
  className?: string;
}

/** The surface on which menus, selects and calendars float. Back closes it. */
export function Popover({ className, ...props }: PopoverProps) {
  const trigger = use(OverlayTriggerStateContext);
  const { isOpen = trigger?.isOpen ?? false, onOpenChange } = props;
  useClosedByBack(isOpen, () => (onOpenChange ? onOpenChange(false) : trigger?.close()));

  return (
    <FreshSurface>
      <AriaPopover
        ref={useOverlayTranslation()}
        offset={6}
        containerPadding={8}
        restoreFocus={useWayBack(isOpen)}
        {...props}
        className={cn(
          'max-w-[calc(100vw-1rem)] origin-(--trigger-anchor-point) overflow-auto rounded-card border bg-raised text-sm text-ink',
          'shadow-overlay outline-none data-entering:animate-pop-in',
          className,
        )}
      />
    </FreshSurface>
  );
}
