import type { ReactNode } from 'react';
import { BtnWell } from '../buttons/btn-well';
import { LoadingBar } from '../loading/loading-bar';
import { OrBlank } from '../text/or-blank';
import { cn } from '../theme/cn';

interface CardRowProps {
  label: ReactNode;
  /** With "stacked", the label stands above the value, which then has the whole width. */
  format?: 'minimal' | 'stacked';
  /** Use "right" for figures in a column, so that they can be compared. */
  textAlign?: 'left' | 'right';
  isLoading?: boolean;
  valueIfBlank?: string;
  actions?: ReactNode;
  children?: ReactNode;
}

/** A label and its value. */
export function CardRow({
  label,
  format = 'minimal',
  textAlign,
  isLoading,
  valueIfBlank,
  actions,
  children,
}: CardRowProps) {
  return (
    <dl
      className={cn(
        'grid min-h-11 break-inside-avoid items-baseline gap-x-4 gap-y-1 px-gutter py-3',
        format === 'minimal' ? 'grid-cols-[min(36%,13rem)_minmax(0,1fr)]' : 'grid-cols-1',
      )}
    >
      <dt className="wrap-break-word text-ink-muted">{label}</dt>
      {/* On a phone, wide actions stand beneath the value. */}
      <dd className="flex flex-wrap items-start gap-3">
        <div className={cn('min-w-0 grow basis-24 wrap-break-word', textAlign === 'right' && 'text-right')}>
          {isLoading ? <LoadingBar /> : <OrBlank blank={valueIfBlank}>{children}</OrBlank>}
        </div>
        {actions && (
          <BtnWell size="sm" variant="ghost" className="-my-1 max-w-full shrink-0 touch:-my-3">
            {actions}
          </BtnWell>
        )}
      </dd>
    </dl>
  );
}
