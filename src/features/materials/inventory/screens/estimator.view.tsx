import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { isListed } from '@data/loading/record-list';
import { MaterialSitePicker, MaterialTypePicker } from '@features/record-controls/pickers/material-pickers';
import { isValidDate } from '@lib/dates/instant';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import type { InventoryChange } from '@records/inventory/inventory-change';
import { InventoryEstimate } from '@records/inventory/inventory-estimate';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { PageLayout } from '@ui/page/page-layout';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { EstimateForm, ForecastForm, type StockOf } from '../estimate-form';
import { ForecastItem, tonsOf } from '../forecast-item';
import { type Stock, stocksOf } from '../stock-rows';
import { useAwaitedForecasts } from '../use-awaited-forecasts';
import { EstimatorRoute } from './estimator.route';

type Row = InventoryEstimate | InventoryChange;
type Opened = (StockOf & { estimate?: InventoryEstimate; form: 'estimate' | 'forecast' }) | undefined;

export const EstimatorView = routeView(EstimatorRoute, ({ route, screen, modelTask }) => {
  const [opened, setOpened] = useState<Opened>();
  useAwaitedForecasts(modelTask.value?.changes);
  const { isMemberOfMaterialSupplier, isMemberOfBranch } = route.use(SessionUser);
  const canEdit = isMemberOfMaterialSupplier || isMemberOfBranch;
  const stock: StockOf = {
    supplierId: route.param('material_supplier_id'),
    siteId: screen.materialSite || null,
    typeId: screen.materialType || null,
    at: isValidDate(screen.at) ? new Date(screen.at) : undefined,
  };
  const Form = opened?.form === 'forecast' ? ForecastForm : EstimateForm;

  return (
    <PageLayout
      title="Inventory Estimator"
      subtitle="What was counted at each site, and what is expected there"
      icon="calculator"
      actions={
        canEdit && (
          <>
            <Btn icon="trend-up" onClick={() => setOpened({ ...stock, form: 'forecast' })}>
              New Forecast
            </Btn>
            <Btn variant="primary" icon="plus" onClick={() => setOpened({ ...stock, form: 'estimate' })}>
              New Estimate
            </Btn>
          </>
        )
      }
      toolbar={
        <>
          <MaterialSitePicker
            label="Material Site"
            isLabelHidden
            blankLabel="Select Material Site"
            isClearable
            className="w-full sm:w-60"
            supplierId={stock.supplierId}
            value={stock.siteId}
            onChange={(id) => (screen.materialSite = id ?? '')}
          />
          <MaterialTypePicker
            label="Material Type"
            isLabelHidden
            blankLabel="Select Material Type"
            isClearable
            className="w-full sm:w-60"
            value={stock.typeId}
            onChange={(id) => (screen.materialType = id ?? '')}
          />
        </>
      }
    >
      <Loaded from={modelTask}>
        {({ estimates, changes }) => {
          const stocks = stocksOf<InventoryEstimate, InventoryChange>(
            estimates.filter(isListed),
            changes.filter(isListed),
          );

          return stocks.length === 0 ? (
            <EmptyState
              icon="calculator"
              title="No estimates yet"
              description="An estimate says how many tons of a material lie at a site."
            />
          ) : (
            stocks.map((each) => (
              <StockCard
                key={`${each.siteId} ${each.typeId}`}
                stock={each}
                onEdit={(estimate) => setOpened({ ...stock, estimate, form: 'estimate' })}
              />
            ))
          );
        }}
      </Loaded>

      {opened && (
        <Form
          {...opened}
          onDone={() => {
            setOpened(undefined);
            modelTask.reload();
          }}
        />
      )}
    </PageLayout>
  );
});

const StockCard = observer(function StockCard({
  stock,
  onEdit,
}: {
  stock: Stock<Row>;
  onEdit: (estimate: InventoryEstimate) => void;
}) {
  const formatWhen = useFormatWhen();
  const { timeZoneId: timeZone } = useService(NavHierarchy);
  const [first] = stock.rows;

  return (
    <Card title={first?.materialType?.displayName ?? 'Unknown material'} subtitle={first?.materialSite?.name}>
      <List aria-label="Estimates and forecasts">
        {stock.rows.map((row) =>
          row instanceof InventoryEstimate ? (
            <ListItem
              key={`estimate ${row.id}`}
              title={formatWhen(row.estimatedAt, { timeZone })}
              subtitle={joinPresent([row.description, row.createdBy?.name], ' · ')}
              aside={tonsOf(row.amountTons)}
              onClick={() => onEdit(row)}
            />
          ) : (
            <ForecastItem key={`forecast ${row.id}`} change={row} />
          ),
        )}
      </List>
    </Card>
  );
});
