import { formatDay } from '@lib/dates/format-in-zone';
import { useSummary } from '@records/summaries/load-summary';
import { figureIn, nameIn, type SummaryRow } from '@records/summaries/summary-table';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { iconNameFor } from '@ui/icons/icon-registry';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { ATTRIBUTES, attributeTitle, LANE, type LaneLevel, levelBelow } from './lane-levels';

interface Props {
  level: LaneLevel;
  /** The cost per hour that a truck should have. */
  targetCostPerHour: number;
  onOpen: (below: LaneLevel) => void;
}

const tonsOf = (row: SummaryRow) => figureIn(row, 'tons_sum') ?? 0;
const loadsOf = (row: SummaryRow) => figureIn(row, 'material_transaction_count') ?? 0;

/**
 * Shows the hauling by one attribute, such as the driver. The row with the most work comes first. A click on a row opens a table
 * that is limited to it.
 */
export const AttributeSummary = observer(function AttributeSummary(props: Props) {
  const { level, targetCostPerHour, onOpen } = props;
  const summary = useSummary('cycle-summary', {
    groupBy: level.attributes,
    sort: ['material_transaction_count:desc'],
    filters: level.filters,
  });

  const isLanes = level.attributes.length === LANE.length;
  const title = isLanes ? 'Lanes' : `By ${level.attributes.map(attributeTitle).join(' and ')}`;
  const others = ATTRIBUTES.filter(
    (attribute) => !(attribute in level.filters || level.attributes.includes(attribute)),
  );

  const names = level.attributes.map((attribute): Column<SummaryRow> => ({
    header: attributeTitle(attribute),
    value: (row) => nameIn(row, attribute),
    cell: (row) => (attribute === 'date' ? formatDay(nameIn(row, attribute)) : nameIn(row, attribute)),
    wraps: true,
  }));

  const costPerTon = (row: SummaryRow) => {
    const minutes = figureIn(row, 'cycle_minutes_avg');
    return minutes && tonsOf(row) > 0
      ? ((minutes / 60) * targetCostPerHour * loadsOf(row)) / tonsOf(row)
      : null;
  };

  return (
    <Loaded from={summary}>
      {({ rows }) =>
        rows.length === 0 ? (
          <Card>
            <EmptyState
              icon="route"
              title="Nothing was hauled"
              description="Choose other dates, or clear a filter."
            />
          </Card>
        ) : (
          <DataTable
            title={[...level.contexts, title].join(' › ')}
            isExportable
            rows={rows}
            columns={[
              ...names,
              {
                header: 'Loads',
                type: 'number',
                format: { precision: 0 },
                value: loadsOf,
                total: 'sum',
                isWideOnly: true,
              },
              { header: 'Tons', type: 'number', format: { precision: 0 }, value: tonsOf, total: 'sum' },
              {
                header: 'Cycle Minutes',
                type: 'number',
                format: { precision: 0 },
                value: (row) => figureIn(row, 'cycle_minutes_avg'),
                isWideOnly: true,
              },
              {
                header: 'Target Cost per Ton',
                type: 'number',
                format: { type: 'currency' },
                value: costPerTon,
                isWideOnly: true,
              },
              {
                header: 'Look into',
                isHeaderHidden: true,
                ignoreInDocExport: true,
                hidden: others.length === 0,
                cell: (row) => (
                  <Menu
                    trigger={
                      <Btn
                        size="sm"
                        variant="ghost"
                        icon="search"
                        aria-label={`Look into ${level.attributes.map((each) => nameIn(row, each)).join(' to ')}`}
                      />
                    }
                  >
                    {others.map((attribute) => (
                      <MenuItem
                        key={attribute}
                        icon={iconNameFor(attribute.replace('_', '-'))}
                        onClick={() => onOpen(levelBelow(level, row, attribute))}
                      >
                        {`By ${attributeTitle(attribute)}`}
                      </MenuItem>
                    ))}
                  </Menu>
                ),
              },
            ]}
          />
        )
      }
    </Loaded>
  );
});
