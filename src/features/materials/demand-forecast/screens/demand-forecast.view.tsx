import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { daysBetween } from '@lib/dates/day';
import { splitCommaList } from '@lib/lists/membership';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { MaterialDemandForecast } from '../material-demand-forecast';
import { DemandForecastRoute } from './demand-forecast.route';

export const DemandForecastView = routeView(DemandForecastRoute, ({ route, screen }) => (
  <PageLayout
    title="Material Demand Forecast"
    subtitle="How many tons the plans will draw from the plants, or bring to them"
    icon="analytics"
    width="full"
    toolbar={<ListFilters screen={screen} shownCount={3} />}
  >
    <Loaded from={useRoute(MaterialSupplierRoute).modelTask}>
      {(supplier) => (
        <MaterialDemandForecast
          brokerId={route.param('branch_id')}
          materialSupplierId={supplier.id}
          {...screen.days}
          status={screen.status}
          customerIds={splitCommaList(screen.customers)}
          excludedCustomerIds={splitCommaList(screen.excludedCustomers)}
          selectedMaterialSiteIds={splitCommaList(screen.materialSites)}
          selectedMaterialTypeIds={screen.baseMaterial ? [screen.baseMaterial] : []}
          dates={daysBetween(screen.days.startOn, screen.days.endOn)}
          windows={chosenOf(['day', 'night', 'full'], screen.window)}
          directions={chosenOf(['outbound', 'inbound'], screen.direction)}
        />
      )}
    </Loaded>
  </PageLayout>
));

/** Returns the choice that the page's address names. Without a valid one, it returns all choices. */
function chosenOf<const Choice extends string>(choices: readonly Choice[], value: string): readonly Choice[] {
  const chosen = choices.filter((choice) => choice === value);

  return chosen.length > 0 ? chosen : choices;
}
