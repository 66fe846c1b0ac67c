import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { isListed } from '@data/loading/record-list';
import { useQueryAll } from '@data/loading/use-query-all';
import type { PhaseRevenueItem } from '@features/projects/estimates/estimate-parent';
import { formatDollars, formatInUnit } from '@features/projects/figures/figure-formats';
import { ProjectFigures } from '@features/projects/figures/project-figures';
import { useAllowFinancials } from '@features/projects/figures/use-allow-financials';
import { formatDay } from '@lib/dates/format-in-zone';
import { sortByDescending } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Dialog } from '@ui/overlays/dialog';
import { LoadedItems } from '@ui/states/loaded-items';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { ActualsForm } from './actuals-form';
import { ActualsTable } from './actuals-table';

type RevenueActual = RecordOf<'project-phase-revenue-item-actual'>;

interface Props {
  item: PhaseRevenueItem;
  /** The id of the actual that is unfolded at first. */
  openId?: string;
}

/** Lists the days on which a phase's revenue item was produced. Each day unfolds to show its costs. */
export const RevenueItemActuals = observer(function RevenueItemActuals({ item, openId }: Props) {
  const [editing, setEditing] = useState<RevenueActual | 'new'>();
  const close = () => setEditing(undefined);
  const edited = editing === 'new' ? undefined : editing;

  const load = useQueryAll('project-phase-revenue-item-actual', {
    filter: { project_phase_revenue_item: item.id },
    include: 'project-phase-revenue-item,created-by,project-phase-cost-item-actuals.cost-code-allocation',
  });
  const allowFinancials = useAllowFinancials();
  const actuals = load.value ? item.projectPhaseRevenueItemActuals.filter(isListed) : [];
  const cost = sumBy(actuals, (actual) => sumBy(actual.projectPhaseCostItemActuals, 'costAmount'));

  return (
    <section aria-label="Actuals" className="divide-y">
      <div className="flex flex-wrap items-center gap-x-4 gap-y-1 px-gutter py-2">
        <span className="font-medium">Actuals</span>
        <span className="grow font-medium tabular-nums">
          {actuals.length > 0 && (
            <Facts
              of={[
                formatInUnit(sumBy(actuals, 'quantity'), item.projectRevenueItem?.unitOfMeasure),
                allowFinancials && `${formatDollars(sumBy(actuals, 'revenueAmount'))} revenue`,
                allowFinancials && `${formatDollars(cost)} cost`,
              ]}
            />
          )}
        </span>
        <Btn size="sm" icon="plus" onClick={() => setEditing('new')}>
          New Actual
        </Btn>
      </div>

      <LoadedItems
        from={load}
        items={sortByDescending(actuals, 'revenueDate')}
        empty={{ title: 'Nothing is recorded yet' }}
      >
        {(rows) => (
          <div className="divide-y">
            {rows.map((actual) => (
              <ActualRow
                key={actual.id}
                {...{ item, actual }}
                startsOpen={actual.id === openId}
                onEdit={() => setEditing(actual)}
              />
            ))}
          </div>
        )}
      </LoadedItems>

      {editing && (
        <Dialog
          title={edited ? 'Edit Actual' : 'New Actual'}
          description={item.projectRevenueItem?.label}
          size="lg"
          onClose={close}
        >
          <ActualsForm
            projectPhaseRevenueItemId={item.id}
            projectPhaseRevenueItemActualId={edited?.id}
            jobProductionPlanId={edited?.jobProductionPlanId}
            afterSave={close}
            onCancel={close}
          />
        </Dialog>
      )}
    </section>
  );
});

interface RowProps {
  item: PhaseRevenueItem;
  actual: RevenueActual;
  startsOpen: boolean;
  onEdit: () => void;
}

const ActualRow = observer(function ActualRow({ item, actual, startsOpen, onEdit }: RowProps) {
  const figures = useService(ProjectFigures);
  const allowFinancials = useAllowFinancials();
  const [isExpanded, setIsExpanded] = useState(startsOpen);

  const day = formatDay(actual.revenueDate, 'll') || 'No date';
  const costs = actual.projectPhaseCostItemActuals;

  function afterDestroy() {
    // The server has deleted the costs, too. The store must drop them, or the totals would still count them.
    for (const cost of costs) cost.unloadRecord();
    figures.actualsChanged();
  }

  return (
    <div>
      <div className="flex flex-wrap items-center gap-x-4 px-gutter py-1.5">
        <Btn
          variant="ghost"
          size="sm"
          icon={isExpanded ? 'chevron-down' : 'chevron-right'}
          aria-expanded={isExpanded}
          className="-ml-2 print:inline-flex"
          onClick={() => setIsExpanded(!isExpanded)}
        >
          {day}
        </Btn>
        <span className="min-w-0 grow tabular-nums wrap-anywhere">
          {formatInUnit(actual.quantity, item.projectRevenueItem?.unitOfMeasure)}
        </span>
        {allowFinancials && (
          <span className="text-ink-muted tabular-nums max-sm:order-last max-sm:w-full">
            {formatDollars(actual.revenueAmount)} revenue · {formatDollars(sumBy(costs, 'costAmount'))} cost
          </span>
        )}
        <span className="flex">
          <Btn
            variant="ghost"
            size="sm"
            icon="edit"
            aria-label={`Edit the actual of ${day}`}
            onClick={onEdit}
          />
          <DeleteBtn model={actual} afterDestroy={afterDestroy} />
        </span>
      </div>

      {isExpanded && (
        <ActualsTable
          label={`Costs of ${day}`}
          costItems={item.projectPhaseCostItems}
          costItemActuals={costs}
          hiddenColumns={['Rev. Date']}
        />
      )}
    </div>
  );
});
