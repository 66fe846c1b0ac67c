import { cn } from '../theme/cn';

/** Holds the place of something that is loading. Give it the same size, so that nothing jumps. */
export function LoadingBar({ className }: { className?: string }) {
  return (
    <span
      aria-hidden
      data-loading
      className={cn(
        'inline-block h-3 w-32 max-w-full animate-wave rounded-sm align-middle',
        'bg-linear-to-r from-pressed via-hover to-pressed bg-size-[200%_100%]',
        className,
      )}
    />
  );
}
