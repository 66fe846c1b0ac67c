import { Heading } from '@ui/layout/heading';
import { cn } from '@ui/theme/cn';
import type { ReactNode } from 'react';

const COLUMNS = { 1: '', 2: '@md:grid-cols-2', 3: '@md:grid-cols-2 @2xl:grid-cols-3' };

interface GridProps {
  /** The number of columns, if there is room. A field takes the whole line with `className="col-span-full"`. */
  columns?: keyof typeof COLUMNS;
  children: ReactNode;
}

// On a touch screen, a checkbox has extra room around it. So the gap can be smaller.
const INLINE_FIELDS = 'touch:*:data-inline:-my-2';

/** Fields side by side, without a card round them. */
export function FormGrid({ columns = 2, children }: GridProps) {
  return (
    <div className="@container">
      <div className={cn('grid grid-cols-1 items-start gap-4', INLINE_FIELDS, COLUMNS[columns])}>
        {children}
      </div>
    </div>
  );
}

/** A card of fields that belong together. */
export function FormSection({
  title,
  description,
  columns = 1,
  children,
}: GridProps & { title?: string; description?: ReactNode }) {
  return (
    <section className="rounded-card border bg-surface p-gutter shadow-card sm:p-5">
      {title && (
        <div className="mb-4">
          <Heading className="text-[0.9375rem] font-semibold">{title}</Heading>
          {description && <p className="mt-0.5 text-ink-subtle">{description}</p>}
        </div>
      )}
      <FormGrid columns={columns}>{children}</FormGrid>
    </section>
  );
}
