import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { mapLoadable } from '@core/tasks/loadable';
import { MaterialSiteDayChart } from '@features/hauling/charts/production/material-site-day-chart';
import { sortBy } from '@lib/lists/sort-by';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card, CardBody } from '@ui/cards/card';
import { DateStepper } from '@ui/dates/date-stepper';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { SupplierMonitorRoute } from './dated.route';

/** Shows all of a supplier's active sites on one day. */
export const SupplierMonitorView = routeView(SupplierMonitorRoute, ({ screen }) => (
  <PageLayout
    title="Monitor"
    subtitle="How much each site has delivered by now, and how fast"
    icon="monitor"
    width="full"
    toolbar={<DateStepper value={screen.day} onChange={screen.showDay} />}
  >
    <LoadedItems
      from={mapLoadable(useRoute(MaterialSupplierRoute).modelTask, ({ materialSites }) =>
        sortBy(
          materialSites.filter((site) => site.isActive),
          'name',
        ),
      )}
      empty={{
        icon: 'material-site',
        title: 'No active sites',
        description: "A site's production shows here while the site is active.",
      }}
    >
      {(sites) => (
        <div className="grid grid-cols-1 items-start gap-4 xl:grid-cols-2">
          {sites.map((site) => (
            <Card
              key={site.id}
              title={site.name}
              actions={
                <BtnLinkTo
                  to="~material-sites.show.monitor"
                  params={{ material_site_id: site.id }}
                  query={{ 'selected-date': screen.selectedDate || null }}
                  size="sm"
                >
                  Monitor Site
                </BtnLinkTo>
              }
            >
              <CardBody>
                <MaterialSiteDayChart key={screen.day} site={site} day={screen.day} />
              </CardBody>
            </Card>
          ))}
        </div>
      )}
    </LoadedItems>
  </PageLayout>
));
