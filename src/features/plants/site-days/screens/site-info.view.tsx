import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { MaterialSiteDayChart } from '@features/hauling/charts/production/material-site-day-chart';
import { MaterialSiteRoute } from '@features/materials/sites/material-site.route';
import { PlansLeftBehind } from '@features/materials/sites/plans-left-behind';
import { SiteToggles } from '@features/materials/sites/site-toggles';
import { MaterialSummary } from '@features/tickets/material-summary/material-summary';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { Card, CardBody } from '@ui/cards/card';
import { CardAddressRow } from '@ui/cards/card-address-row';
import { CardRow } from '@ui/cards/card-row';
import { DateStepper } from '@ui/dates/date-stepper';
import { RecordPage } from '@ui/page/record-page';
import { SiteInfoRoute } from './dated.route';

export const SiteInfoView = routeView(SiteInfoRoute, ({ route, screen }) => (
  <RecordPage
    from={useRoute(MaterialSiteRoute).modelTask}
    title="Info"
    header={(site) => ({
      title: site.name,
      subtitle: site.materialSupplier?.name,
      status: !site.isActive && <Badge>Inactive</Badge>,
    })}
  >
    {(site) => (
      <>
        <Card
          title="Production"
          actions={<DateStepper size="sm" value={screen.day} onChange={screen.showDay} />}
        >
          <CardBody>
            <MaterialSiteDayChart key={screen.day} site={site} day={screen.day} />
          </CardBody>
        </Card>
        <MaterialSummary key={screen.day} materialSiteId={site.id} date={screen.day} />
        {route.use(SessionUser).isManagerOfMaterialSupplier && <SiteToggles site={site} />}
        {!site.isActive && <PlansLeftBehind at={[site]} title="Coming plans still go here" />}
        <Card title="Details">
          <CardAddressRow latitude={site.addressLatitude} longitude={site.addressLongitude}>
            {site.address}
          </CardAddressRow>
          <CardRow label="Operations contact">{site.defaultOperationsContact?.name}</CardRow>
          <CardRow label="Own job sites">{site.jobSites.map(({ name }) => name).join(', ')}</CardRow>
        </Card>
      </>
    )}
  </RecordPage>
));
