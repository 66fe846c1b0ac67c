import { cn } from '@ui/theme/cn';
import type { Tone } from '@ui/theme/tone';
import type { ReactNode } from 'react';

interface LabelPinProps {
  tone?: Tone;
  className?: string;
  children: ReactNode;
}

/** A pin that is as wide as its text. */
export function LabelPin({ tone, className, children }: LabelPinProps) {
  const colours = tone ? 'bg-tone text-on-tone' : 'bg-accent text-on-accent';

  return (
    <div data-tone={tone} className={cn('grid justify-items-center pb-0.5 drop-shadow-sm', className)}>
      <span
        className={cn(
          'relative flex h-7 items-center gap-1.5 rounded-full px-2.5 text-xs font-semibold whitespace-nowrap tabular-nums',
          colours,
        )}
      >
        {children}
      </span>
      <span className={cn('-mt-1.5 size-2.5 rotate-45', colours)} />
    </div>
  );
}
