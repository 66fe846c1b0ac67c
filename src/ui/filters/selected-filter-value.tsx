import { Icon, type IconSource } from '@ui/icons/icon';
import type { ReactNode } from 'react';

interface Props {
  label: ReactNode;
  icon?: IconSource;
  /** Called when the user removes the value. */
  onClick: () => void;
}

/** A chip for one chosen value of a filter. */
export function SelectedFilterValue({ label, icon, onClick }: Props) {
  return (
    <button
      type="button"
      className="inline-flex min-h-control max-w-full cursor-pointer items-center gap-1.5 rounded-control border border-accent/25 bg-accent-soft px-2.5 font-medium text-accent-ink transition-colors hover:border-accent/60"
      onClick={onClick}
    >
      <span className="sr-only">Remove</span> {icon && <Icon name={icon} size="sm" />}
      <span className="truncate">{label}</span>
      <Icon name="times" size="sm" />
    </button>
  );
}
