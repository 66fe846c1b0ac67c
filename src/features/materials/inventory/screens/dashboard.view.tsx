import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { MaterialSitePicker, MaterialTypePicker } from '@features/record-controls/pickers/material-pickers';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { AlertBox } from '@ui/alerts/alert-box';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { NumberInput } from '@ui/inputs/number-input';
import { FoldsOnPhone } from '@ui/layout/folds-on-phone';
import { PageLayout } from '@ui/page/page-layout';
import { Select } from '@ui/selects/select';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { useState } from 'react';
import { SiteStock } from '../dashboard/site-stock';
import { StockForecast } from '../dashboard/stock-forecast';
import { pointsOf, visibleBars, waterfall } from '../dashboard/waterfall';
import { DashboardRoute } from './dashboard.route';

const UNITS = [
  { value: 'days', label: 'Days' },
  { value: 'hours', label: 'Hours' },
] as const;

export const DashboardView = routeView(DashboardRoute, ({ route, screen }) => {
  const { branch, timeZoneId } = useService(NavHierarchy);
  const [unit, setUnit] = useState<'days' | 'hours'>('days');
  const zone = branch?.defaultTimeZoneId || timeZoneId;
  const { max, min, interval, materialTypeId: typeId, materialSiteId: siteId } = screen;

  const forecast = useViewState(StockForecast, {
    supplierId: route.param('material_supplier_id'),
    typeId,
    siteId,
    max,
    unit,
  });

  return (
    <PageLayout
      title="Inventory Estimate Dashboard"
      subtitle="How a material's stock is expected to develop"
      icon="chart-bar"
      toolbar={
        <>
          <MaterialTypePicker
            label="Material type"
            isClearable
            className="w-full sm:w-60"
            value={typeId || null}
            onChange={(id) => (screen.materialTypeId = id ?? '')}
          />
          <MaterialSitePicker
            label="Material site"
            blankLabel="All sites"
            isClearable
            className="w-full sm:w-60"
            supplierId={route.param('material_supplier_id')}
            value={siteId || null}
            onChange={(id) => (screen.materialSiteId = id ?? '')}
          />
          <FoldsOnPhone label="Options">
            <Select<'days' | 'hours'> label="Counted in" options={UNITS} value={unit} onChange={setUnit} />
            <ReachInput label="Ahead" value={max} onApply={(text) => (screen.maxText = text)} />
            <ReachInput label="Back" value={min} onApply={(text) => (screen.minText = text)} />
            <ReachInput
              label="Hours a bar"
              value={interval}
              onApply={(text) => (screen.intervalText = text)}
            />
          </FoldsOnPhone>
        </>
      }
    >
      {typeId ? (
        <Loaded from={forecast.changes}>
          {(changes) => (
            <>
              {forecast.isWaiting && !forecast.lacksEstimates && (
                <AlertBox tone="blue">
                  The forecast is being worked out. It shows here as soon as it is there.
                </AlertBox>
              )}
              {forecast.sites.length === 0 && (forecast.lacksEstimates || !forecast.isWaiting) && (
                <EmptyState
                  icon="calculator"
                  title="Nobody has estimated this stock yet"
                  description="A forecast starts from an estimate of the tons that lie at a site."
                  action={
                    <BtnLinkTo
                      to="~material-site-material-type-inventory-forecast"
                      query={{ materialSite: siteId, materialType: typeId }}
                    >
                      Inventory Estimator
                    </BtnLinkTo>
                  }
                />
              )}
              {forecast.sites.map((site) => {
                const ofSite = changes.filter(({ materialSiteId }) => materialSiteId === site.id);
                const bars = waterfall(pointsOf(ofSite, forecast.span), interval, zone);

                return (
                  <SiteStock
                    key={site.id}
                    name={site.name ?? 'Unnamed site'}
                    bars={visibleBars(bars, forecast.ago(min))}
                    interval={interval}
                    timeZoneId={zone}
                  />
                );
              })}
            </>
          )}
        </Loaded>
      ) : (
        <EmptyState
          icon="chart-bar"
          title="Choose a material type"
          description="You then see how its stock is expected to develop at each site."
        />
      )}
    </PageLayout>
  );
});

interface ReachProps {
  label: string;
  value: number;
  onApply: (text: string) => void;
}

/**
 * Applies a number when the user has finished typing. Otherwise each key would request another forecast, and an emptied field
 * would be filled with the default again.
 */
function ReachInput({ label, value, onApply }: ReachProps) {
  const [typed, setTyped] = useState<number | null>();

  return (
    <NumberInput
      label={label}
      className="w-24"
      value={typed === undefined ? value : typed}
      onChange={setTyped}
      onCommit={() => {
        if (typed !== undefined) onApply(String(typed ?? ''));
        setTyped(undefined);
      }}
    />
  );
}
