import type { ReactNode } from 'react';
import { Btn } from '../buttons/btn';
import { BtnWell } from '../buttons/btn-well';
import { Icon, type IconSource } from '../icons/icon';
import { Heading } from '../layout/heading';
import { LoadingBar } from '../loading/loading-bar';
import { Spinner } from '../loading/spinner';
import { Menu } from '../overlays/menu';
import { wrapAtDots } from '../text/facts';
import { cn } from '../theme/cn';

export interface PageHeaderProps {
  /** While the title is undefined, a grey bar shows. */
  title: ReactNode;
  subtitle?: ReactNode;
  icon?: IconSource;
  /** Beside the title, usually a `StatusBadge`. */
  status?: ReactNode;
  /** At most one of them primary, and that one last. */
  actions?: ReactNode;
  /** `MenuItem`s for the rarer actions. */
  menu?: ReactNode;
  /** Under the title, usually `NavTabs`. */
  tabs?: ReactNode;
  isLoading?: boolean;
  size?: 'sm' | 'base';
}

export function PageHeader({
  title,
  subtitle,
  icon,
  status,
  actions,
  menu,
  tabs,
  isLoading,
  size = 'base',
}: PageHeaderProps) {
  const isLarge = size === 'base';

  return (
    <div className="page-header grid grid-cols-1 gap-2">
      <div className="flex min-h-control flex-wrap items-center gap-x-4 gap-y-3">
        <div className="flex min-w-0 grow items-center gap-3 basis-44">
          {icon && isLarge && (
            <span className="grid size-10 shrink-0 place-items-center rounded-card border bg-surface text-ink-muted shadow-card max-sm:hidden">
              <Icon name={icon} size="lg" />
            </span>
          )}

          <div className="min-w-0">
            <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
              <Heading
                isPageTitle
                className={cn(
                  'line-clamp-3 min-w-0 font-semibold wrap-break-word',
                  isLarge ? 'text-xl tracking-tight' : 'text-base',
                )}
              >
                {title || <PendingTitle />}
              </Heading>
              {status}
              {isLoading && title && <Spinner className="text-ink-subtle" />}
            </div>
            {subtitle && <div className="text-balance text-ink-muted">{wrapAtDots(subtitle)}</div>}
          </div>
        </div>

        {/* Buttons are not printed. But a chosen day or view is, because it says what the page shows. */}
        <BtnWell isTerseOnPhone className="print:flex">
          {actions}
          {menu && (
            <Menu trigger={<Btn icon="ellipsis-h" aria-label="More actions" tooltip="" />}>{menu}</Menu>
          )}
        </BtnWell>
      </div>

      {tabs}
    </div>
  );
}

function PendingTitle() {
  return (
    <>
      <span className="sr-only">Loading</span>
      <LoadingBar className="h-5 w-56" />
    </>
  );
}
