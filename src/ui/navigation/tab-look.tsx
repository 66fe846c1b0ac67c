import type { ReactNode } from 'react';
import { Badge } from '../badges/badge';
import { Icon, type IconSource } from '../icons/icon';

export interface TabLook {
  label: ReactNode;
  icon?: IconSource;
  count?: number | null;
}

export const TAB_BAR =
  'flex gap-5 overflow-x-auto shadow-[inset_0_-1px_var(--line)] [scrollbar-width:none] print:hidden';

export const TAB =
  'flex h-10 shrink-0 cursor-pointer items-center gap-1.5 border-b-2 border-transparent pt-0.5 font-medium whitespace-nowrap text-ink-muted transition-colors focus-inset hover:text-ink touch:h-11 ' +
  'data-selected:border-accent-ink data-selected:text-ink aria-[current=page]:border-accent-ink aria-[current=page]:text-ink';

export function TabLabel({ label, icon, count }: TabLook) {
  return (
    <>
      {icon && <Icon name={icon} />}
      {label}
      {count != null && <Badge size="xs">{count.toLocaleString('en-US')}</Badge>}
    </>
  );
}
