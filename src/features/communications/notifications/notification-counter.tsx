import { cn } from '@ui/theme/cn';

interface Props {
  count: number;
  /** Whether there are more items than the count says. */
  hasMore?: boolean;
  /** By default, the same as that of the element around it. */
  maxWidth?: string;
  className?: string;
}

/** A small badge on an icon: red when something waits. */
export function NotificationCounter({ count, hasMore, maxWidth = 'inherit', className }: Props) {
  return (
    <span
      data-tone={count > 0 ? 'red' : 'grey'}
      style={{ maxWidth }}
      className={cn(
        'inline-block min-w-4.5 rounded-full border border-surface bg-tone px-1 text-center text-2xs leading-4 font-semibold text-on-tone tabular-nums',
        className,
      )}
    >
      {count}
      {hasMore && '+'}
    </span>
  );
}
