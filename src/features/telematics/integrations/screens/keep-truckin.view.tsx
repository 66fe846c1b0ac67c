import { Outlet } from '@core/router/outlet';
import { BRANCH } from '@session/navigation/perspectives';
import { NavTab, NavTabs } from '@ui/navigation/nav-tabs';
import { PageLayout } from '@ui/page/page-layout';

export function KeepTruckinView() {
  return (
    <PageLayout title="Keep Truckin" icon="link">
      <NavTabs aria-label="Keep Truckin">
        <NavTab link={{ to: `${BRANCH}.integrations.keep-truckin.vehicle-matcher` }} label="Vehicles" />
        <NavTab link={{ to: `${BRANCH}.integrations.keep-truckin.user-matcher` }} label="Users" />
      </NavTabs>
      <Outlet />
    </PageLayout>
  );
}
