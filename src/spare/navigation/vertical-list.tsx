import type { LinkTarget } from '@core/router/link-target';
import { NavLink } from '@ui/navigation/nav-link';
import { TabLabel, type TabLook } from '@ui/navigation/tab-look';
import type { ReactNode } from 'react';

/** A column of links beside the screen that they switch. */
export function VerticalList({
  'aria-label': label = 'Sidebar',
  children,
}: {
  'aria-label'?: string;
  children: ReactNode;
}) {
  return (
    <nav aria-label={label} className="flex flex-col gap-0.5 print:hidden">
      {children}
    </nav>
  );
}

export function VerticalListLink({ link, ...look }: TabLook & { link: LinkTarget }) {
  return (
    <NavLink
      link={link}
      className="flex min-h-control items-center gap-2.5 rounded-control px-2.5 font-medium text-ink-muted hover:bg-hover hover:text-ink aria-[current=page]:bg-pressed aria-[current=page]:text-ink"
    >
      <TabLabel {...look} />
    </NavLink>
  );
}
