import type { ReactNode } from 'react';
import { Icon } from '../icons/icon';
import { type IconName, labelForIcon } from '../icons/icon-registry';
import { DO_NOT_EXPORT } from '../tables/do-not-export';
import { cn } from '../theme/cn';
import type { Size } from '../theme/size';
import { OrBlank } from './or-blank';

const TEXT_SIZES: Record<Size, string> = {
  xs: 'text-xs',
  sm: 'text-sm',
  base: 'text-base',
  lg: 'text-lg',
};

interface PropertyProps {
  icon: IconName;
  /** By default, the icon's own label. */
  label?: string;
  value: ReactNode;
  valueIfBlank?: string;
  /** By default, the text is as large as the text around it. */
  size?: Size;
}

/** Shows a value, with an icon as its label. */
export function Property({
  icon,
  label = labelForIcon(icon),
  value,
  valueIfBlank = 'none',
  size,
}: PropertyProps) {
  return (
    <span className={cn('relative inline-flex min-w-0 items-start gap-1.5', size && TEXT_SIZES[size])}>
      <span title={label} className={cn('flex', DO_NOT_EXPORT)}>
        <Icon name={icon} size={size ?? 'sm'} className="h-lh text-ink-subtle" />
        {label && <span className="sr-only">{label}: </span>}
      </span>
      <span className="min-w-0 wrap-break-word">
        <OrBlank blank={valueIfBlank}>{value}</OrBlank>
      </span>
    </span>
  );
}
