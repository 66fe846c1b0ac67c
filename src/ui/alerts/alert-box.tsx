import type { ReactNode } from 'react';
import { Btn } from '../buttons/btn';
import { BtnWell } from '../buttons/btn-well';
import { Icon, type IconSource } from '../icons/icon';
import { cn } from '../theme/cn';
import type { Tone } from '../theme/tone';

const ICONS: Partial<Record<Tone, IconSource>> = {
  blue: 'circle-info',
  green: 'check-circle',
  red: 'exclamation-circle',
};

const SIZES = { base: 'px-3.5 py-3 text-sm', lg: 'my-2 px-5 py-4 text-base' };

export interface AlertBoxProps {
  tone?: Tone;
  /** Use "lg" for a box that is the main content of its page. */
  size?: keyof typeof SIZES;
  icon?: IconSource;
  title?: ReactNode;
  actions?: ReactNode;
  onDismiss?: () => void;
  /** With "alert", screen readers read the box aloud when it appears. */
  role?: 'alert' | 'status';
  className?: string;
  children?: ReactNode;
}

/** Shows a warning that stays on the screen. With another tone, it is a note. */
export function AlertBox({
  tone = 'yellow',
  size = 'base',
  icon,
  title,
  actions,
  onDismiss,
  role,
  className,
  children,
}: AlertBoxProps) {
  return (
    <div
      role={role}
      data-tone={tone}
      className={cn(
        'flex items-start gap-2.5 rounded-card border border-tone-line bg-tone-soft text-left text-ink',
        SIZES[size],
        className,
      )}
    >
      <Icon name={icon ?? ICONS[tone] ?? 'exclamation-triangle'} className="h-lh text-tone-ink" />

      <div className="flex min-w-0 grow flex-wrap items-start gap-x-4 gap-y-3">
        <div className="min-w-0 grow basis-56 space-y-0.5 wrap-break-word">
          {title && <p className="font-semibold">{title}</p>}
          {children && <div>{children}</div>}
        </div>
        {actions && (
          <BtnWell size="sm" className="-my-1">
            {actions}
          </BtnWell>
        )}
      </div>

      {onDismiss && (
        <Btn
          variant="ghost"
          size="sm"
          icon="times"
          aria-label="Dismiss"
          className="-my-1 -mr-1.5 touch:-my-3"
          onClick={onDismiss}
        />
      )}
    </div>
  );
}
