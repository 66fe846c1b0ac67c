import { type ReactNode, useState } from 'react';
import { cn } from '../theme/cn';
import { entryAnimation, type EntryKind } from './entry-animation';
import { useTimeout } from './use-timeout';

const EXIT_MS = 150;

interface AnimateInProps {
  /** Turn this off to animate the exit. If you remove the whole element instead, it disappears at once. */
  isShowing?: boolean;
  kind?: EntryKind;
  /** The element's place in a list. Later elements appear a moment later. */
  index?: number;
  className?: string;
  children: ReactNode;
}

export function AnimateIn({ isShowing = true, kind = 'reveal', index, className, children }: AnimateInProps) {
  const [isPresent, setIsPresent] = useState(isShowing);
  if (isShowing && !isPresent) setIsPresent(true);

  useTimeout(() => setIsPresent(false), isPresent && !isShowing ? EXIT_MS : null);

  if (!isPresent) return null;

  return (
    <div
      inert={!isShowing}
      style={entryAnimation(kind, index)}
      className={cn('enter transition', !isShowing && 'translate-y-[5px] opacity-0', className)}
    >
      {children}
    </div>
  );
}
