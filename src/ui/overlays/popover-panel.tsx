import type { ReactNode } from 'react';
import { Dialog, DialogTrigger, type PopoverProps } from 'react-aria-components';
import { cn } from '../theme/cn';
import { Popover } from './popover';

interface PopoverPanelProps {
  trigger: ReactNode;
  'aria-label': string;
  placement?: PopoverProps['placement'];
  className?: string;
  children: ReactNode | ((close: () => void) => ReactNode);
}

/** A small panel that a button opens beside itself. */
export function PopoverPanel({
  trigger,
  'aria-label': label,
  placement,
  className,
  children,
}: PopoverPanelProps) {
  return (
    <DialogTrigger>
      {trigger}
      <Popover placement={placement}>
        <Dialog aria-label={label} className={cn('max-w-sm p-3 outline-none', className)}>
          {(dialog) => (typeof children === 'function' ? children(() => dialog.close()) : children)}
        </Dialog>
      </Popover>
    </DialogTrigger>
  );
}
