import { cn } from '../theme/cn';

/** Stands where a line of text or a block will be. Give it the size of what is coming, so that nothing jumps. */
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
