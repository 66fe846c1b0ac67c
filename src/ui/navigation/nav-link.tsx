import type { LinkTarget } from '@core/router/link-target';
import { useLink } from '@core/router/use-link';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { Link } from 'react-aria-components';

interface NavLinkProps {
  link: LinkTarget;
  className: string;
  children: ReactNode;
}

/** A link in a navigation bar. It is marked while its screen is open, and left out if no screen has its route. */
export const NavLink = observer(function NavLink({ link: target, className, children }: NavLinkProps) {
  const link = useLink(target);

  if (!link) return null;

  return (
    <Link href={link.href} aria-current={link.isCurrent ? 'page' : undefined} className={className}>
      {children}
    </Link>
  );
});
