import { useOverlayTranslation } from '@platform/translation/translated';
import { Popover as AriaPopover, type PopoverProps as AriaPopoverProps } from 'react-aria-components';
import { cn } from '../theme/cn';
import { FreshSurface } from './fresh-surface';

interface PopoverProps extends Omit<AriaPopoverProps, 'className'> {
  className?: string;
}

/** The floating surface of menus, selects and calendars. */
export function Popover({ className, ...props }: PopoverProps) {
  return (
    <FreshSurface>
      <AriaPopover
        ref={useOverlayTranslation()}
        offset={6}
        containerPadding={8}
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
