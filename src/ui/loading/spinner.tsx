import { Icon } from '../icons/icon';
import { cn } from '../theme/cn';
import type { Size } from '../theme/size';

interface SpinnerProps {
  size?: Size;
  /** Use null if the surrounding control already says that it is busy. */
  label?: string | null;
  className?: string;
}

export function Spinner({ size, label = 'Loading', className }: SpinnerProps) {
  return (
    <Icon name="spinner" size={size} label={label ?? undefined} className={cn('animate-spin', className)} />
  );
}
