import { observer } from 'mobx-react-lite';
import type { ComponentProps, MouseEvent } from 'react';
import type { LinkTarget } from './link-target';
import { useLink } from './use-link';

export interface LinkProps extends LinkTarget, Omit<ComponentProps<'a'>, 'href'> {}

/**
 * An unstyled link to a route. It is plain text if the route has no screen, an id is missing, or
 * the user may not open the screen.
 */
export const Link = observer(function Link({
  to,
  params,
  query,
  replace,
  children,
  onClick,
  ...anchor
}: LinkProps) {
  const link = useLink({ to, params, query, replace });
  if (!link) return <span className={anchor.className}>{children}</span>;

  function handleClick(event: MouseEvent<HTMLAnchorElement>) {
    onClick?.(event);

    const opensElsewhere =
      event.metaKey || event.ctrlKey || event.shiftKey || event.altKey || anchor.target === '_blank';
    if (event.defaultPrevented || opensElsewhere) return;

    event.preventDefault();
    link?.follow();
  }

  return (
    <a aria-current={link.isCurrent ? 'page' : undefined} {...anchor} href={link.href} onClick={handleClick}>
      {children}
    </a>
  );
});
