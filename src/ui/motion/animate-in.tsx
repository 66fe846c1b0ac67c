import { type ReactNode, useState } from 'react';
import { cn } from '../theme/cn';
import { entryAnimation, type EntryKind } from './entry-animation';
import { useTimeout } from './use-timeout';

interface AnimateInProps {
  /** Turn this off to animate the exit. If you remove the whole element instead, it disappears at once. */
  isShowing?: boolean;
  kind?: EntryKind;
  /** The element's place in a list. Later elements appear a moment later. */
  index?: number;
  /** In milliseconds, like the durations. By default, `kind` decides. */
  delay?: number;
  durationIn?: number;
  durationOut?: number;
  className?: string;
  children: ReactNode;
}

export function AnimateIn(props: AnimateInProps) {
  const { isShowing = true, kind = 'reveal', index, delay, className, children } = props;
  const { durationIn: duration, durationOut = 150 } = props;
  const [isPresent, setIsPresent] = useState(isShowing);
  if (isShowing && !isPresent) setIsPresent(true);

  useTimeout(() => setIsPresent(false), isPresent && !isShowing ? durationOut : null);

  if (!isPresent) return null;

  return (
    <div
      inert={!isShowing}
      style={{ ...entryAnimation(kind, index, { delay, duration }), transitionDuration: `${durationOut}ms` }}
      className={cn('enter transition', !isShowing && 'translate-y-[5px] opacity-0', className)}
    >
      {children}
    </div>
  );
}
