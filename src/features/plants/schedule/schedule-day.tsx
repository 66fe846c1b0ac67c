import { SetbackBadge } from '@features/plans/status/setback-badge';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatJobName } from '@lib/labels/job-labels';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { formatQuantityIn } from '@lib/numbers/format-quantity';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { DRAFT_STATUSES } from '@records/plans/status/plan-statuses';
import { Badge } from '@ui/badges/badge';
import { Card } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { EmptyState } from '@ui/states/empty-state';
import { StatusBadge } from '@ui/status/status-badge';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import {
  type MaterialLine,
  materialLines,
  materialTypeTotals,
  plansByDemand,
  quantitiesOf,
  requirementsOf,
  type ScheduledPlan,
  type ScheduledQuantity,
  uniqueMaterials,
  unknownMaterialsOf,
} from './schedule-groups';

interface Props {
  day: Day;
  sites: readonly { id: string; name?: string | null }[];
  plans: readonly ScheduledPlan[];
  isShowingSegments: boolean;
  isShowingSummaryTables: boolean;
}

export const ScheduleDay = observer(function ScheduleDay(props: Props) {
  const { day, sites, plans, isShowingSegments, isShowingSummaryTables } = props;
  const quantities = plans.flatMap(quantitiesOf);

  const groups = sites
    .map((site) => ({
      site,
      quantities: quantities.filter(({ materialSiteId }) => materialSiteId === site.id),
    }))
    .filter((group) => group.quantities.length > 0);

  const siteOf = (id: Maybe<string>) => sites.find((site) => site.id === id);
  const unknown = plans
    .map((plan) => ({
      plan,
      materials: unknownMaterialsOf(plan).filter(({ materialSiteId }) => siteOf(materialSiteId)),
    }))
    .filter(({ materials }) => materials.length > 0);

  return (
    <Card title={formatDay(day, 'dddd, MMM D')} shouldAnimate={false}>
      {groups.length === 0 && unknown.length === 0 && <EmptyState isCompact title="Nothing scheduled" />}

      {groups.map((group) => (
        <CardSection key={group.site.id} title={group.site.name ?? 'Material site'} isInitiallyOpen>
          <Materials lines={materialLines(group.quantities)} />
          {isShowingSegments && <Jobs quantities={group.quantities} />}
        </CardSection>
      ))}

      {unknown.length > 0 && (
        <CardSection title="Quantity not known yet" isInitiallyOpen>
          <List aria-label="Quantity not known yet" size="xs">
            {unknown.map(({ plan, materials }) => (
              <Job
                key={plan.id}
                plan={plan}
                materials={materials.map(({ materialType, materialSiteId }) =>
                  joinPresent(
                    [materialType?.displayName, sites.length > 1 && siteOf(materialSiteId)?.name],
                    ' at ',
                  ),
                )}
              />
            ))}
          </List>
        </CardSection>
      )}

      {isShowingSummaryTables && groups.length > 0 && (
        <Summary quantities={groups.flatMap((group) => group.quantities)} />
      )}
    </Card>
  );
});

const Materials = observer(function Materials({ lines }: { lines: readonly MaterialLine[] }) {
  return (
    <List aria-label="Materials" size="xs">
      {lines.map((line) => (
        <ListItem
          key={line.key}
          title={line.materialType.displayName}
          subtitle={requirementsOf(line)
            .map((each) => joinPresent([each.qualityControlClassificationName, each.note], ': '))
            .join('; ')}
          aside={
            <span className="tabular-nums">
              {amountOf(line)}{' '}
              {line.direction !== 'unknown' && (
                <Badge size="xs" variant="soft" tone={line.direction === 'outbound' ? 'green' : 'purple'}>
                  {line.direction === 'outbound' ? 'Out' : 'In'}
                </Badge>
              )}
            </span>
          }
        />
      ))}
    </List>
  );
});

const Jobs = observer(function Jobs({ quantities }: { quantities: readonly ScheduledQuantity[] }) {
  return (
    <List aria-label="Jobs" size="xs">
      {plansByDemand(quantities).map((job) => (
        <Job
          key={job.plan.id}
          plan={job.plan}
          materials={uniqueMaterials(job.quantities).map((material) =>
            joinPresent([material.materialType.displayName, amountOf(material)], ' '),
          )}
        />
      ))}
    </List>
  );
});

/** Unless a plan is approved, its status shows, because its tons may still change. So does a hold. */
const Job = observer(function Job({
  plan,
  materials,
}: {
  plan: ScheduledPlan;
  materials: readonly string[];
}) {
  return (
    <ListItem
      icon="job-production-plan"
      title={formatJobName(plan)}
      subtitle={joinPresent([plan.customer?.companyName, ...materials], ' · ')}
      aside={
        <>
          <SetbackBadge plan={plan} />
          {DRAFT_STATUSES.has(plan.status) && <StatusBadge status={plan.status} />}
        </>
      }
    />
  );
});

/** The day's totals of all sites: by material, and by customer and material. */
const Summary = observer(function Summary({ quantities }: { quantities: readonly ScheduledQuantity[] }) {
  const byCustomer = sortBy(
    [...groupToMap(quantities, ({ plan }) => plan.customer?.id ?? '')].flatMap(([id, group]) =>
      materialTypeTotals(materialLines(group)).map((total) => ({
        ...total,
        id: `${id}-${total.materialType.id}`,
        customer: group[0].plan.customer?.companyName,
      })),
    ),
    'tons',
  );
  const tons = {
    header: 'Tons',
    type: 'number',
    value: (row: { tons: number }) => row.tons,
    format: { precision: 0 },
  } as const;

  return (
    <>
      <DataTable
        title="By Material"
        size="sm"
        rows={materialTypeTotals(materialLines(quantities))}
        rowKey={({ materialType }) => materialType.id}
        columns={[{ header: 'Material', value: (row) => row.materialType.displayName }, tons]}
      />
      <DataTable
        title="By Customer"
        size="sm"
        rows={byCustomer}
        columns={[
          { header: 'Customer', value: (row) => row.customer },
          { header: 'Material', value: (row) => row.materialType.displayName },
          tons,
        ]}
      />
    </>
  );
});

function amountOf({ quantity, unit }: { quantity: number; unit: string }): string {
  return formatQuantityIn(unit, Math.round(quantity));
}
