import type { ReactNode } from 'react';
import { LoadingBar } from '../loading/loading-bar';
import { OrBlank } from '../text/or-blank';
import { cn } from '../theme/cn';
import type { Tone } from '../theme/tone';

/** Shows key figures side by side, with thin lines between them. On a narrow screen they wrap. */
export function CardCells({ children }: { children: ReactNode }) {
  return (
    <div className="overflow-clip">
      <dl className="-mt-px -ml-px flex flex-wrap">{children}</dl>
    </div>
  );
}

interface CardCellProps {
  label: ReactNode;
  /** A small line under the figure: "of 1,200 planned". */
  hint?: ReactNode;
  tone?: Tone;
  isLoading?: boolean;
  children?: ReactNode;
}

export function CardCell({ label, hint, tone, isLoading, children }: CardCellProps) {
  return (
    <div className="min-w-0 grow basis-36 border-t border-l px-gutter py-3.5">
      <dt className="text-xs text-ink-muted">{label}</dt>
      <dd
        data-tone={tone}
        className={cn('mt-1 text-xl font-semibold tracking-tight', tone && 'text-tone-ink')}
      >
        {isLoading ? <LoadingBar className="h-5 w-16" /> : <OrBlank>{children}</OrBlank>}
      </dd>
      {hint && <dd className="mt-0.5 text-xs text-ink-subtle">{hint}</dd>}
    </div>
  );
}
