import type { ReactNode } from 'react';
import { cn } from '../theme/cn';

interface MapPinProps {
  /** Colours it: `className="text-danger"`. */
  className?: string;
  /** An icon or a character or two. */
  children?: ReactNode;
}

/** The standard pin, whose tip marks the place. */
export function MapPin({ className, children }: MapPinProps) {
  return (
    <div className={cn('relative h-10 w-8 text-accent', className)}>
      <svg viewBox="0 0 32 40" aria-hidden className="size-full fill-current stroke-white drop-shadow-sm">
        <path d="M16 39C10 31 1 25 1 16a15 15 0 0 1 30 0c0 9-9 15-15 23Z" strokeWidth={1.5} />
      </svg>
      <span className="absolute inset-x-0 top-0 grid h-8 place-items-center text-xs font-semibold text-white">
        {children ?? <span className="size-2.5 rounded-full bg-white" />}
      </span>
    </div>
  );
}
