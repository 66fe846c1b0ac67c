import type { ReactNode } from 'react';

interface Props {
  title: string;
  description?: ReactNode;
  /** The step's buttons. On a phone, they fill the width. */
  children?: ReactNode;
}

/** Shows the next thing to do for a shift, at the top of its page. */
export function UpNext({ title, description, children }: Props) {
  return (
    <section
      aria-label="Up next"
      className="flex flex-wrap items-center gap-x-6 gap-y-3 rounded-card border bg-linear-to-b from-accent-soft to-surface p-gutter"
    >
      <div className="min-w-0 grow basis-56">
        <h2 className="text-base font-semibold">{title}</h2>
        {description && <p className="wrap-anywhere text-ink-muted">{description}</p>}
      </div>
      <div className="flex flex-wrap gap-2 empty:hidden max-sm:w-full max-sm:*:grow">{children}</div>
    </section>
  );
}
