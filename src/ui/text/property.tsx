import type { ReactNode } from 'react';
import { Icon } from '../icons/icon';
import { type IconName, labelForIcon } from '../icons/icon-registry';
import { DO_NOT_EXPORT } from '../tables/read-table';
import { cn } from '../theme/cn';
import { OrBlank } from './or-blank';

interface PropertyProps {
  icon: IconName;
  /** By default, the icon's own label. */
  label?: string;
  value: ReactNode;
  valueIfBlank?: string;
}

/** Shows a value, with an icon as its label. */
export function Property({ icon, label = labelForIcon(icon), value, valueIfBlank = 'none' }: PropertyProps) {
  return (
    <span className="relative inline-flex min-w-0 items-start gap-1.5">
      <span title={label} className={cn('flex', DO_NOT_EXPORT)}>
        <Icon name={icon} size="sm" className="h-lh text-ink-subtle" />
        {label && <span className="sr-only">{label}: </span>}
      </span>
      <span className="min-w-0 wrap-break-word">
        <OrBlank blank={valueIfBlank}>{value}</OrBlank>
      </span>
    </span>
  );
}
