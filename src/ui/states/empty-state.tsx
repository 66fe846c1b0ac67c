import type { ReactNode } from 'react';
import { BtnWell } from '../buttons/btn-well';
import { Icon, type IconSource } from '../icons/icon';
import { cn } from '../theme/cn';
import type { Tone } from '../theme/tone';

export interface EmptyStateProps {
  icon?: IconSource;
  tone?: Tone;
  title: string;
  /** Says what will be listed here, and how to add the first one. */
  description?: ReactNode;
  action?: ReactNode;
  /** Shows one quiet line, for a small part of a screen. */
  isCompact?: boolean;
  className?: string;
}

export function EmptyState({
  icon = 'inbox',
  tone = 'grey',
  title,
  description,
  action,
  isCompact,
  className,
}: EmptyStateProps) {
  if (isCompact) {
    return (
      <div
        data-empty-state=""
        className={cn('flex min-h-14 flex-wrap items-center justify-between gap-3 px-gutter py-3', className)}
      >
        <div className="text-ink-subtle">
          <p>{title}</p>
          {description && <div className="text-xs">{description}</div>}
        </div>
        <BtnWell size="sm">{action}</BtnWell>
      </div>
    );
  }

  return (
    <div data-empty-state="" className={cn('flex flex-col items-center px-6 py-12 text-center', className)}>
      <span
        data-tone={tone}
        className="mb-4 grid size-11 place-items-center rounded-xl bg-tone-soft text-tone-ink inset-ring inset-ring-tone/15"
      >
        <Icon name={icon} size="lg" />
      </span>
      <p className="text-[0.9375rem] font-semibold">{title}</p>
      {description && (
        <div className="mt-1 max-w-md text-balance wrap-anywhere text-ink-muted">{description}</div>
      )}
      <BtnWell className="mt-5 justify-center">{action}</BtnWell>
    </div>
  );
}
