import { NavTab, NavTabs } from '@ui/navigation/nav-tabs';

const HOME = 'browse.branches.show.equipment-movement-requirements';

/** The tabs that link the screens about moving equipment. */
export function MovementTabs() {
  return (
    <NavTabs aria-label="Equipment movement">
      <NavTab link={{ to: `${HOME}.index` }} label="Board" />
      <NavTab link={{ to: `${HOME}.timeline` }} label="Timeline" />
      <NavTab link={{ to: `${HOME}.plan-requirements` }} label="Plan Needs" />
      <NavTab link={{ to: `${HOME}.locations` }} label="Locations" />
      <NavTab link={{ to: `${HOME}.export` }} label="Export" />
    </NavTabs>
  );
}
