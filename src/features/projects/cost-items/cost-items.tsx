import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { toTheEnd } from '@data/persistence/to-the-end';
import { ActualsTable } from '@features/projects/actuals/actuals-table';
import {
  costEntriesOf,
  type CostItem,
  getEffectiveEstimateFor,
  phaseQuantityOf,
  type PhaseRevenueItem,
} from '@features/projects/estimates/estimate-parent';
import { ManageEstimates } from '@features/projects/estimates/manage-estimates';
import { ACTUAL_COLOR } from '@features/projects/figures/actual-amounts';
import {
  formatBySize,
  formatDollars,
  formatInUnit,
  formatUnitPrice,
} from '@features/projects/figures/figure-formats';
import { Indented } from '@features/projects/figures/indented';
import { type EstimateSet, ProjectFigures } from '@features/projects/figures/project-figures';
import { useAllowFinancials } from '@features/projects/figures/use-allow-financials';
import { formatCurrency } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { MISSING, type Maybe } from '@lib/values/presence';
import { getProjectPhaseRevenueItemEstimates } from '@records/project-estimates/effective-estimates';
import { costItemLines } from '@records/project-items/cost-item-groups';
import { Icon } from '@ui/icons/icon';
import { useMedia } from '@ui/layout/use-media';
import { Confirm } from '@ui/overlays/confirm';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { LoadedItems } from '@ui/states/loaded-items';
import { Table } from '@ui/tables/table';
import { Cell, HeaderCell, Row, RowCell, TableHeader } from '@ui/tables/table-parts';
import { Description, DescriptionList } from '@ui/text/description-list';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { costFigures } from './cost-figures';
import { CostItemEditor } from './cost-item-editor';
import { ProjectPhaseCostItemForm } from './project-phase-cost-item-form';

const INCLUDES = [
  'project-phase-revenue-item',
  'project-phase-cost-item-actuals',
  'project-resource-classification',
  'project-resource-classification.parent',
  'project-cost-classification',
  'project-cost-classification.default-unit-of-measure',
  'project-cost-classification.default-project-resource-classification',
  'project-cost-classification.parent',
  'cost-code',
  'cost-code.project-cost-codes',
  'cost-code.project-cost-codes.project',
  'unit-of-measure',
  'price-estimates',
  'quantity-estimates',
  'price-estimates.project-estimate-set',
  'quantity-estimates.project-estimate-set',
].join(',');

interface Props {
  projectId: string;
  item: PhaseRevenueItem;
  estimateSet: Maybe<EstimateSet>;
  /** The id of the cost item whose actuals are unfolded at first. */
  openId?: string;
}

type Figures = ReturnType<typeof costFigures>;

interface FigureColumn {
  title: string;
  /** `costItem` is undefined in the row of a group. */
  cell: (figures: Figures, costItem?: CostItem) => ReactNode;
  isWideOnly?: boolean;
}

function figuresOf(costItems: readonly CostItem[], { item, estimateSet }: Props): Figures {
  const entry = getProjectPhaseRevenueItemEstimates(item, estimateSet);

  return costFigures({
    entries: costEntriesOf(costItems, entry),
    backupEntries: costEntriesOf(
      costItems,
      getProjectPhaseRevenueItemEstimates(item, estimateSet?.backupEstimateSet),
    ),
    phaseQuantity: phaseQuantityOf(entry),
    produced: item.hasReceived('projectPhaseRevenueItemActuals')
      ? sumBy(item.projectPhaseRevenueItemActuals, 'quantity')
      : null,
    actuals: costItems.flatMap((cost) => cost.projectPhaseCostItemActuals),
  });
}

function columnsOf({ item, estimateSet }: Props, allowFinancials: boolean): FigureColumn[] {
  const backup = estimateSet?.backupEstimateSet;
  const unit = item.projectRevenueItem?.unitOfMeasure?.label;
  const amount = (value: number | null, { forecastEstimate, estimate }: Figures) =>
    formatBySize(value, '$', forecastEstimate || estimate || 0);

  const estimated: FigureColumn[] = [
    {
      title: 'Quantity',
      isWideOnly: true,
      cell: (_, cost) =>
        cost &&
        formatInUnit(getEffectiveEstimateFor(cost, 'quantity-estimate', estimateSet), cost.unitOfMeasure),
    },
    {
      title: 'Cost / Unit',
      isWideOnly: true,
      cell: (_, cost) =>
        cost && (formatUnitPrice(getEffectiveEstimateFor(cost, 'price-estimate', estimateSet)) || MISSING),
    },
    { title: 'Estimate', cell: (figures) => amount(figures.forecastEstimate, figures) },
  ];

  const compared: FigureColumn[] = [
    {
      title: backup?.name ?? 'Backup',
      isWideOnly: true,
      cell: (figures) => amount(figures.estimate, figures),
    },
    { title: 'Difference', isWideOnly: true, cell: ({ difference }) => formatBySize(difference) },
  ];

  const actual: FigureColumn[] = [
    {
      title: 'Expected So Far',
      isWideOnly: true,
      cell: (figures) => formatDollars(figures.estimatedCostAmountForActual),
    },
    { title: 'Actual', cell: ({ actualCost }) => formatDollars(actualCost) },
    {
      title: 'Actual / Rev. Unit',
      isWideOnly: true,
      cell: ({ costPerRevenueUnit: value }) =>
        value === null ? (
          MISSING
        ) : (
          <span
            data-tone={ACTUAL_COLOR}
            className="text-tone-ink"
            title={`ACTUAL: ${formatCurrency(value)} Cost / ${unit ?? 'unit'} of Rev Item.`}
          >
            <Icon name="arrow-right" size="xs" className="mr-1 inline" />
            {formatCurrency(value)}
          </span>
        ),
    },
  ];

  const rate: FigureColumn = {
    title: 'Produced / Unit',
    isWideOnly: true,
    cell: (figures, cost) => cost && formatBySize(figures.revenueItemQuantityPerCostItemQuantity),
  };

  return [...estimated, ...(backup ? compared : []), ...(allowFinancials ? actual : []), rate];
}

const classOf = ({ isWideOnly }: FigureColumn) => cn(isWideOnly && 'not-print:max-md:hidden');

/** Lists what it costs to produce a phase's revenue item: the estimates, and the actual costs so far. */
export const CostItems = observer(function CostItems(props: Props) {
  const { item } = props;
  const queryAll = useService(QueryAll);
  const figures = useService(ProjectFigures);
  const columns = columnsOf(props, useAllowFinancials());

  // A changed price estimate also changes the actual costs that have no price of their own.
  const load = useComputedTask([item.id, figures.revision], function* ([id]) {
    // Loads the produced quantity. It decides which costs are expected so far.
    yield* orIfFailed(item.loadLatest('projectPhaseRevenueItemActuals'), undefined);

    return yield* queryAll.perform('project-phase-cost-item', {
      filter: { project_phase_revenue_item: id },
      include: INCLUDES,
    });
  });

  const cellsOf = (costItems: readonly CostItem[]) => (
    <>
      <FigureCells columns={columns} figures={figuresOf(costItems, props)} />
      <Cell />
    </>
  );

  return (
    <LoadedItems
      from={load}
      items={load.value ? item.projectPhaseCostItems.filter(isListed) : []}
      empty={{
        title: 'No cost items yet',
        description: 'Add the labor, equipment, material and trucking that this takes.',
      }}
    >
      {(costItems) => (
        <Table aria-label="Cost items" size="sm">
          <TableHeader>
            <tr>
              <HeaderCell>Cost Item</HeaderCell>
              {columns.map((column) => (
                <HeaderCell key={column.title} type="number" className={classOf(column)}>
                  {column.title}
                </HeaderCell>
              ))}
              <HeaderCell>
                <span className="sr-only">Actions</span>
              </HeaderCell>
            </tr>
          </TableHeader>

          <tbody>
            {costItemLines(costItems).map(({ key, depth, group, costItem }) =>
              group ? (
                <Row key={key} className="font-medium">
                  <Cell>
                    <Indented depth={depth}>{group.name}</Indented>
                  </Cell>
                  {cellsOf(group.costItems)}
                </Row>
              ) : (
                <CostItemRow key={key} {...props} {...{ costItem, depth, columns }} />
              ),
            )}
            <Row isSummary>
              <Cell>Total</Cell>
              {cellsOf(costItems)}
            </Row>
          </tbody>
        </Table>
      )}
    </LoadedItems>
  );
});

const FigureCells = observer(function FigureCells(props: {
  columns: readonly FigureColumn[];
  figures: Figures;
  costItem?: CostItem;
}) {
  return props.columns.map((column) => (
    <Cell key={column.title} align="right" className={classOf(column)}>
      {column.cell(props.figures, props.costItem)}
    </Cell>
  ));
});

type Action = 'figures' | 'edit' | 'estimates' | 'actuals';

const CostItemRow = observer(function CostItemRow(
  props: Props & { costItem: CostItem; depth: number; columns: readonly FigureColumn[] },
) {
  const { projectId, item, estimateSet, costItem, depth, columns, openId } = props;
  const figures = useService(ProjectFigures);
  const confirm = useService(Confirm);
  const { isXs, isSm } = useMedia();
  const isNarrow = isXs || isSm;
  const [action, setAction] = useState<Action | null>(openId === costItem.id ? 'actuals' : null);

  const toggle = (chosen: Action) => () => setAction(action === chosen ? null : chosen);
  const close = () => setAction(null);
  const name = costItem.projectCostClassification?.name ?? 'Unclassified';
  const resource = costItem.projectResourceClassification?.name;
  const actuals = costItem.projectPhaseCostItemActuals;
  const ownFigures = figuresOf([costItem], props);

  const destroyTask = useTask({ policy: 'drop' }, function* (): Flow {
    if (!(yield* confirm.ask({ title: `Delete ${name} and its estimates?`, isDestructive: true }))) return;

    // Goes on if the user leaves the page. Otherwise, the cost item could stay without its estimates.
    yield* toTheEnd(figures, function* () {
      try {
        yield* new ProjectPhaseCostItemForm(item, estimateSet?.id, costItem).destroy();
      } finally {
        figures.estimatesChanged(projectId);
      }
    });
  });

  return (
    <>
      <Row>
        <Cell>
          <Indented depth={depth}>
            {name}{' '}
            <span className="text-xs text-ink-subtle">
              {joinPresent(
                [
                  resource === name ? null : resource,
                  costItem.costCode?.code,
                  costItem.isRevenueQuantityDriver ? 'drives the quantity' : null,
                ],
                ' · ',
              )}
            </span>
          </Indented>
        </Cell>
        <FigureCells columns={columns} figures={ownFigures} costItem={costItem} />
        <Cell className="w-px py-0">
          <Menu aria-label={`Actions for ${name}`}>
            {isNarrow && (
              <MenuItem icon="list" onClick={toggle('figures')}>
                All Figures
              </MenuItem>
            )}
            <MenuItem icon="edit" onClick={toggle('edit')}>
              Edit Cost Item
            </MenuItem>
            <MenuItem icon="project-estimates" onClick={toggle('estimates')}>
              Manage Estimates
            </MenuItem>
            <MenuItem icon="project-actuals" onClick={toggle('actuals')}>
              Cost Item Actuals
            </MenuItem>
            <MenuItem
              icon="trash-alt"
              isDestructive
              isDisabled={actuals.length > 0}
              onClick={() => destroyTask.start()}
            >
              Delete
            </MenuItem>
          </Menu>

          {action === 'edit' && (
            <CostItemEditor {...{ projectId, item, estimateSet, costItem }} onClose={close} />
          )}
          {action === 'estimates' && (
            <ManageEstimates
              projectId={projectId}
              parent={costItem}
              description={name}
              relationshipNames={['price-estimate', 'quantity-estimate']}
              onClose={close}
            />
          )}
        </Cell>
      </Row>

      {action === 'figures' && isNarrow && (
        <RowCell colSpan={columns.length + 2} className="bg-sunken/60">
          <DescriptionList>
            {columns
              .filter(({ isWideOnly }) => isWideOnly)
              .map((column) => (
                <Description key={column.title} label={column.title}>
                  {column.cell(ownFigures, costItem)}
                </Description>
              ))}
          </DescriptionList>
        </RowCell>
      )}

      {action === 'actuals' && (
        <RowCell colSpan={columns.length + 2} className="max-w-0 bg-sunken/60">
          <ActualsTable
            label={`Actuals of ${name}`}
            costItems={[costItem]}
            costItemActuals={actuals}
            isInset
          />
        </RowCell>
      )}
    </>
  );
});
