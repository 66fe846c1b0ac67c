import type { LinkTarget } from '@core/router/link-target';
import type { ReactNode } from 'react';
import { NavLink } from './nav-link';
import { TAB, TAB_BAR, TabLabel, type TabLook } from './tab-look';

/** Tabs that open other screens, side by side under one parent. */
export function NavTabs({ 'aria-label': label, children }: { 'aria-label': string; children: ReactNode }) {
  return (
    <nav aria-label={label} className={TAB_BAR}>
      {children}
    </nav>
  );
}

export function NavTab({ link, ...look }: TabLook & { link: LinkTarget }) {
  return (
    <NavLink link={link} className={TAB}>
      <TabLabel {...look} />
    </NavLink>
  );
}
