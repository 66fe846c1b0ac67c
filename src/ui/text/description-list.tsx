import type { ReactNode } from 'react';
import { OrBlank } from './or-blank';

/** Shows labels above their values, in as many columns as fit. */
export function DescriptionList({ children }: { children: ReactNode }) {
  return (
    <dl className="grid grid-cols-[repeat(auto-fill,minmax(max(8.5rem,20%),1fr))] gap-x-6 gap-y-4">
      {children}
    </dl>
  );
}

interface DescriptionProps {
  label: ReactNode;
  children: ReactNode;
}

export function Description({ label, children }: DescriptionProps) {
  return (
    <div className="min-w-0">
      <dt className="text-xs text-ink-subtle">{label}</dt>
      <dd className="mt-1 wrap-break-word">
        <OrBlank>{children}</OrBlank>
      </dd>
    </div>
  );
}
