import { Link } from '@core/router/link';
import type { LinkTarget } from '@core/router/link-target';
import type { ReactNode } from 'react';
import { Icon } from '../icons/icon';

export interface Breadcrumb {
  label: ReactNode;
  link?: LinkTarget;
}

export function Breadcrumbs({ trail }: { trail: readonly Breadcrumb[] }) {
  return (
    <nav aria-label="Breadcrumbs" className="print:hidden">
      <ol className="flex flex-wrap items-center gap-1 text-[0.8125rem] text-ink-subtle">
        {trail.map(({ label, link }, index) => (
          <li key={index} className="flex items-center gap-1">
            {index > 0 && <Icon name="chevron-right" size="xs" />}
            {link ? (
              <Link {...link} className="rounded-xs hover:text-ink touch:-my-3 touch:py-3">
                {label}
              </Link>
            ) : (
              label
            )}
          </li>
        ))}
      </ol>
    </nav>
  );
}
