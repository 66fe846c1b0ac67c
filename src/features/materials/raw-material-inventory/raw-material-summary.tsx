import { useApp, useService } from '@core/services/use-service';
import { mapLoadable } from '@core/tasks/loadable';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { daysBetween } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { compact } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import type { MaterialTransaction } from '@records/tickets/material-transaction';
import { zoneOf } from '@records/zones/zone-of';
import { Card } from '@ui/cards/card';
import { Switch } from '@ui/inputs/switch';
import { MultiSelect } from '@ui/selects/multi-select';
import { idOptions } from '@ui/selects/option';
import { LoadedItems } from '@ui/states/loaded-items';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { loadMixedTickets, zoneOfScope, type TicketScope } from './load-tickets';
import { chosenTickets, type RawMaterial, rawMaterialsOf } from './raw-material';

type Material = RawMaterial<MaterialTransaction>;

interface Props extends TicketScope {
  materialTypeIds: readonly string[];
  setMaterialTypeIds: (ids: string[]) => void;
}

const TONS = { type: 'number', format: { precision: 1 } } as const;

/** Lists the tons of each raw material that left the plants in mixes. */
export const RawMaterialSummary = observer(function RawMaterialSummary(props: Props) {
  const { startOn, endOn, supplierId, siteId, materialTypeIds, setMaterialTypeIds } = props;
  const app = useApp();
  const store = useService(Store);
  const [hidesInterplantHauls, setHidesInterplantHauls] = useState(false);

  // The time zone is unknown until the supplier is loaded.
  const zone = zoneOfScope(app, { siteId });
  const tickets = useComputedTask({ startOn, endOn, supplierId, siteId, zone }, (scope) =>
    loadMixedTickets(app, scope),
  );
  const { current } = tickets;
  const mixed = current.value ?? [];
  const chosen = chosenTickets(mixed, { materialTypeIds, hidesInterplantHauls });
  const materials = rawMaterialsOf(chosen);
  const mixes = uniqBy(compact((tickets.value ?? []).map(({ materialType }) => materialType)), 'id');
  const sites = uniqBy(
    compact(materials.flatMap((each) => each.acceptedTickets.map(({ materialSite }) => materialSite))),
    'id',
  );

  const nameOf = (material: Material) => {
    const type = store.peek('material-type', material.materialTypeId);
    return type?.displayName || type?.name || 'Unknown material';
  };

  const columns: Column<Material>[] = [
    { header: 'Raw material', value: nameOf, wraps: true },
    { header: 'Accepted tons', ...TONS, value: (each) => each.acceptedQuantity, total: 'sum' },
    { header: 'Not accepted tons', ...TONS, value: (each) => each.unacceptedQuantity, total: 'sum' },
    ...(sites.length > 1 ? sortBy(sites, 'name') : []).map((site) => ({
      key: site.id,
      header: site.name ?? 'Unnamed site',
      ...TONS,
      isWideOnly: true,
      value: (each: Material) => each.quantityForSite(site.id),
      total: 'sum' as const,
    })),
  ];

  return (
    <Card>
      <div className="flex flex-wrap items-center gap-4 px-gutter py-3">
        <MultiSelect<string>
          label="Mixes"
          isLabelHidden
          blankLabel="All mixes"
          className="w-full sm:w-72"
          options={idOptions(sortBy(mixes, 'displayName'), 'displayName')}
          value={materialTypeIds}
          onChange={setMaterialTypeIds}
        />
        <Switch
          label="Hide hauls between plants"
          value={hidesInterplantHauls}
          onChange={setHidesInterplantHauls}
        />
      </div>

      <LoadedItems
        from={mapLoadable(current, () => materials)}
        empty={
          chosen.length < mixed.length
            ? { title: 'Nothing matches these filters', isCompact: true }
            : {
                title: 'No raw materials',
                description: 'No ticket of these days has a mix design.',
                isCompact: true,
              }
        }
      >
        {(rows) => (
          <DataTable
            title="Raw materials"
            isExportable
            rows={rows}
            rowKey={(each) => each.materialTypeId}
            columns={columns}
            defaultSort={{ by: 'Accepted tons', direction: 'descending' }}
            details={{
              labelOf: nameOf,
              render: (material) => <MaterialDetails {...{ material, startOn, endOn, siteId }} />,
            }}
          />
        )}
      </LoadedItems>
    </Card>
  );
});

const MaterialDetails = observer(function MaterialDetails({
  material,
  startOn,
  endOn,
  siteId,
}: Pick<Props, 'startOn' | 'endOn' | 'siteId'> & { material: Material }) {
  const zone = zoneOfScope(useApp(), { siteId });
  const formatDateTime = useFormatDateTime();
  const days = daysBetween(startOn, endOn)
    .map((day) => ({ id: day, tons: material.quantityForDay(day, zone) }))
    .filter(({ tons }) => tons > 0);

  return (
    <div className="grid grid-cols-1 gap-4 lg:grid-cols-2">
      <p className="text-ink-muted lg:col-span-2">
        {`Part of ${joinPresent(
          material.mixDesigns.map(({ description }) => description || 'an unnamed mix design'),
          ', ',
        )}`}
      </p>
      <DataTable
        title="Days"
        rows={days}
        columns={[
          { header: 'Day', value: ({ id }) => id, cell: ({ id }) => formatDay(id, 'ddd, ll') },
          { header: 'Tons', ...TONS, value: ({ tons }) => tons, total: 'sum' },
        ]}
      />
      <DataTable
        title="Tickets"
        rows={material.tickets}
        columns={[
          { header: 'Ticket', value: ({ ticketNumber }) => ticketNumber },
          {
            header: 'Time',
            value: ({ transactionAt }) => transactionAt,
            cell: (ticket) => formatDateTime(ticket.transactionAt, 'lll', { timeZone: zoneOf(ticket) }),
          },
          {
            header: 'Mix design',
            value: ({ materialMixDesign: design }) => design && (design.description || 'Unnamed mix design'),
          },
          { header: 'Tons', ...TONS, value: (ticket) => material.quantityOf(ticket), total: 'sum' },
        ]}
      />
    </div>
  );
});
