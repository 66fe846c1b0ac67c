import { initials } from '@lib/text/initials';
import { DO_NOT_EXPORT } from '../tables/do-not-export';
import { cn } from '../theme/cn';
import type { Size } from '../theme/size';
import { HUES } from '../theme/tone';

const SIZES: Record<Size, string> = {
  xs: 'size-5 text-[0.5625rem]',
  sm: 'size-6 text-[0.625rem]',
  base: 'size-8 text-xs',
  lg: 'size-12 text-base',
};

function hueOf(name: string) {
  const sum = new TextEncoder().encode(name).reduce((total, byte) => total + byte, 0);

  return HUES[sum % HUES.length];
}

interface AvatarProps {
  name: string | null | undefined;
  size?: Size;
  className?: string;
}

/** Shows a person's initials. Screen readers skip them, so put the name beside them. */
export function Avatar({ name, size = 'base', className }: AvatarProps) {
  return (
    <span
      aria-hidden
      translate="no"
      title={name ?? undefined}
      data-tone={hueOf(name ?? '')}
      className={cn(
        'inline-grid shrink-0 place-items-center overflow-hidden rounded-full bg-tone-soft font-semibold text-tone-ink select-none',
        SIZES[size],
        DO_NOT_EXPORT,
        className,
      )}
    >
      {initials(name) || '?'}
    </span>
  );
}
