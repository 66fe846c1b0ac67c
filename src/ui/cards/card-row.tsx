import { type ReactNode, use } from 'react';
import { BtnWell } from '../buttons/btn-well';
import { LoadingBar } from '../loading/loading-bar';
import { OrBlank } from '../text/or-blank';
import { cn } from '../theme/cn';
import { type CardLook, InCard } from './card-surface';

interface CardRowProps extends Pick<CardLook, 'format' | 'textAlign'> {
  label: ReactNode;
  isLoading?: boolean;
  valueIfBlank?: string;
  actions?: ReactNode;
  children?: ReactNode;
}

/** A label and its value. */
export function CardRow({ label, isLoading, valueIfBlank, actions, children, ...own }: CardRowProps) {
  const card = use(InCard);
  const { format = card?.format ?? 'minimal', textAlign = card?.textAlign } = own;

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
