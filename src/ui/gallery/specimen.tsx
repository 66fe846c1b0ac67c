import type { ReactNode } from 'react';
import { cn } from '../theme/cn';

const LAYOUTS = {
  row: 'flex flex-wrap items-center gap-3 rounded-card border bg-surface p-4',
  stack: 'grid grid-cols-1 gap-4 rounded-card border bg-surface p-4',
  bare: 'grid grid-cols-1 items-start gap-4',
};

interface SpecimenProps {
  title: string;
  /** Use "bare" for pieces with their own background. */
  layout?: keyof typeof LAYOUTS;
  className?: string;
  children: ReactNode;
}

/** One titled example on a gallery page. */
export function Specimen({ title, layout = 'row', className, children }: SpecimenProps) {
  return (
    <section>
      <h2 className="mb-2 text-xs font-medium text-ink-subtle">{title}</h2>
      <div className={cn(LAYOUTS[layout], className)}>{children}</div>
    </section>
  );
}
