import { useRecord } from '@data/loading/use-record';
import { bestDesignIdOf } from '@features/materials/mix-designs/mix-design-match';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { countOf } from '@lib/text/pluralize';
import { CardBody } from '@ui/cards/card';
import { ServerErrors } from '@ui/errors/server-errors';
import { Expandable } from '@ui/layout/expandable';
import { LoadingRows } from '@ui/loading/loading-rows';
import { EmptyState } from '@ui/states/empty-state';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { usePlanTime } from '../panels/use-plan-time';
import type { MonitoredPlan } from '../records/monitored-plan';
import type { MonitoredMaterial } from '../records/monitored-plan-parts';
import type { CountedTicket } from '../records/monitored-ticket';
import type { MixMatches } from './mix-matches';

/** Lists the raw materials in the delivered tons, calculated from the mix design of each material. */
export const RawMaterials = observer(function RawMaterials({ matches }: { matches: MixMatches }) {
  const materials = matches.props.plan.jobProductionPlanMaterialTypes;
  const materialIds = materials.map(({ id }) => id).join();

  // The plan may have more materials after a refresh.
  useEffect(() => matches.fetchMissing(), [matches, materialIds]);

  if (materials.length === 0) return <EmptyState isCompact title="The plan has no materials" />;

  return materials.map((material) => <Material key={material.id} {...{ matches, material }} />);
});

const Material = observer(function Material({
  matches,
  material,
}: {
  matches: MixMatches;
  material: MonitoredMaterial;
}) {
  const { plan } = matches.props;
  const { transactions } = plan;
  const lookup = matches.lookups[material.id];
  const ofSite = transactions.filter(({ materialSiteId }) => materialSiteId === material.materialSiteId);
  const own = transactions.filter((ticket) => ticket.jobProductionPlanMaterialType === material);
  const tons = sumBy(own, 'tons');
  const designId = lookup && 'match' in lookup ? bestDesignIdOf(lookup.match) : undefined;
  const design = useRecord('material-mix-design', designId);

  return (
    <CardBody className="grid grid-cols-1 gap-2 wrap-anywhere">
      <div>
        <p className="font-medium">{material.displayName ?? material.materialType?.displayName}</p>
        <p className="text-xs text-ink-muted">
          {formatNumber(tons, { precision: 1 })} tons in {countOf(own.length, 'load')}
        </p>
      </div>
      {!lookup && <LoadingRows />}
      {lookup && 'errors' in lookup && (
        <ServerErrors
          heading="The mix design lookup failed"
          errors={lookup.errors}
          onRetry={matches.fetchMissing}
        />
      )}
      {lookup && 'match' in lookup && !design && <p className="text-ink-muted">No mix design matches.</p>}
      {ofSite.length > 0 && (
        <Expandable
          label={`${countOf(ofSite.length, 'load')} from ${material.materialSite?.name ?? 'its site'}`}
        >
          <SiteTickets {...{ plan, tickets: ofSite }} />
        </Expandable>
      )}
      {design && (
        <DataTable
          aria-label={design.description ?? 'Mix design'}
          rows={design.components}
          rowKey={({ materialTypeId }) => materialTypeId}
          columns={[
            { header: 'Raw Material', cell: ({ materialTypeId }) => <MaterialName id={materialTypeId} /> },
            {
              header: 'Percent',
              type: 'number',
              value: ({ percentage }) => percentage * 100,
              format: { precision: 1 },
            },
            {
              header: 'Tons',
              type: 'number',
              value: ({ percentage }) => tons * percentage,
              format: { precision: 1 },
              total: 'sum',
            },
          ]}
        />
      )}
    </CardBody>
  );
});

const SiteTickets = observer(function SiteTickets({
  plan,
  tickets,
}: {
  plan: MonitoredPlan;
  tickets: readonly CountedTicket[];
}) {
  const time = usePlanTime(plan);

  return (
    <DataTable
      aria-label="Tickets of the site"
      rows={tickets}
      columns={[
        { header: 'Ticket', value: ({ ticketNumber }) => ticketNumber },
        { header: 'Time', value: ({ transactionAt }) => time(transactionAt) },
        { header: 'Material', value: ({ materialType }) => materialType?.displayName },
        { header: 'Tons', type: 'number', value: ({ tons }) => tons, format: { precision: 2 }, total: 'sum' },
      ]}
    />
  );
});

const MaterialName = observer(function MaterialName({ id }: { id: string }) {
  return useRecord('material-type', id)?.displayName;
});
