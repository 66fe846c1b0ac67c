import { useApp } from '@core/services/use-service';
import { isExternalHref, safeHref } from '@lib/links/safe-href';
import { Page } from '@platform/page/page';
import { Native } from '@platform/shell/native';
import type { MouseEvent, ReactNode } from 'react';
import { cn } from '../theme/cn';

interface OutsideLinkProps {
  href: string | null | undefined;
  'aria-label'?: string;
  className?: string;
  children: ReactNode;
}

/** A link to an address outside the client. If the address is missing or unsafe, only the text shows. */
export function OutsideLink({
  href: address,
  'aria-label': label,
  className = 'link',
  children,
}: OutsideLinkProps) {
  const app = useApp();
  const href = safeHref(address);

  if (!href) return <span>{children}</span>;

  // The app on a phone has only one window. So it opens the link in the phone's browser.
  function openThroughShell(event: MouseEvent<HTMLAnchorElement>) {
    if (app.use(Native).isNativeApp && app.use(Page).openOutside(event.currentTarget.href))
      event.preventDefault();
  }

  return (
    <a
      href={href}
      {...(isExternalHref(href) && { target: '_blank', rel: 'noopener noreferrer' })}
      aria-label={label}
      className={cn(href.startsWith('tel:') && 'inline-block max-w-full wrap-anywhere', className)}
      onClick={openThroughShell}
    >
      {children}
    </a>
  );
}
