import type { ReactNode } from 'react';
import { cn } from '../theme/cn';
import { OrBlank } from './or-blank';

/** Labels over their values, in as many columns as fit. */
export function DescriptionList({ className, children }: { className?: string; children: ReactNode }) {
  return (
    <dl
      className={cn(
        'grid grid-cols-[repeat(auto-fill,minmax(max(8.5rem,20%),1fr))] gap-x-6 gap-y-4',
        className,
      )}
    >
      {children}
    </dl>
  );
}

interface DescriptionProps {
  label: ReactNode;
  /** Takes a whole line, for notes and other long text. */
  isWide?: boolean;
  children: ReactNode;
}

export function Description({ label, isWide, children }: DescriptionProps) {
  return (
    <div className={cn('min-w-0', isWide && 'col-span-full')}>
      <dt className="text-xs text-ink-subtle">{label}</dt>
      <dd className="mt-1 wrap-break-word">
        <OrBlank>{children}</OrBlank>
      </dd>
    </div>
  );
}
