import { initials } from '@lib/text/initials';
import { useState } from 'react';
import { DO_NOT_EXPORT } from '../tables/read-table';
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
  src?: string | null;
  size?: Size;
  className?: string;
}

/** A person's picture, or their initials. It is decoration: put the name beside it. */
export function Avatar({ name, src, size = 'base', className }: AvatarProps) {
  const [brokenSrc, setBrokenSrc] = useState<string>();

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
      {src && src !== brokenSrc ? (
        <img src={src} alt="" className="size-full object-cover" onError={() => setBrokenSrc(src)} />
      ) : (
        initials(name) || '?'
      )}
    </span>
  );
}
