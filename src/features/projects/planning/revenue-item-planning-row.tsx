import { useParam } from '@core/router/use-route';
import type { PhaseRevenueItem, RevenueItem } from '@features/projects/estimates/estimate-parent';
import { formatDollars, formatInUnit } from '@features/projects/figures/figure-formats';
import { useAllowFinancials } from '@features/projects/figures/use-allow-financials';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { MISSING } from '@lib/values/presence';
import { sortProjectPhaseRevenueItems } from '@records/project-items/item-order';
import { Btn } from '@ui/buttons/btn';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { Card, CardBody } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { TextLink } from '@ui/navigation/text-link';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { AddPlanDialog } from './add-plan-dialog';
import { PlanRevenueItemCard } from './plan-revenue-item-card';
import { type PlannedItem, plannedItemsOn, planningFigures, planningQuantities } from './planning-figures';
import { RebuildActualsButton } from './rebuild-actuals-button';

interface Props {
  projectRevenueItem: RevenueItem;
  days: readonly Day[];
  /** If false, the estimates could not be loaded, and only the planned and the produced quantities show. */
  isEstimated: boolean;
  /** The items that the user has selected. They go on the next plan that the user adds. */
  additionalProjectPhaseRevenueItems: readonly PhaseRevenueItem[];
  onMark: (item: PhaseRevenueItem) => void;
  /** Called after the selected items have gone on a plan. */
  onPlannedAlong: () => void;
}

const percent = (value: number | null) => (value === null ? MISSING : `${value}%`);

/** Shows a revenue item's figures, and its plans day by day. */
export const RevenueItemPlanningRow = observer(function RevenueItemPlanningRow(props: Props) {
  const { projectRevenueItem: item, days, isEstimated, additionalProjectPhaseRevenueItems } = props;
  const { onMark, onPlannedAlong } = props;
  const allowFinancials = useAllowFinancials();
  const projectId = useParam('project_id');
  const brokerId = useParam('branch_id');
  const [addingOn, setAddingOn] = useState<Day | null>(null);
  const [addedIds, setAddedIds] = useState<readonly string[]>([]);

  const quantities = planningQuantities(item, days);
  const figures = isEstimated && planningFigures(item, days);
  const planned = plannedItemsOn(item, days);
  const [phaseItem] = sortProjectPhaseRevenueItems(
    item.projectPhaseRevenueItems.filter(({ isNew }) => !isNew),
  );
  const inUnit = (quantity: number | null) => formatInUnit(quantity, item.unitOfMeasure);

  /** Returns a note if the phases do not have the whole quantity. The dollars count only what the phases have. */
  const inPhases = (quantity: number, whole: number | null) =>
    whole !== null &&
    quantity !== whole &&
    `${formatNumber(quantity, { type: 'default' })} of ${inUnit(whole)} in phases`;

  const againstBid =
    figures &&
    joinPresent(
      [
        figures.diffQuantity ? inUnit(figures.diffQuantity) : null,
        figures.diffPrice !== 0 && formatDollars(figures.diffPrice),
      ],
      ' and ',
    );

  function finish(before: readonly PlannedItem[], isPlannedAlong: boolean) {
    const after = plannedItemsOn(item, days);

    setAddedIds(after.filter((each) => !before.includes(each)).map(({ id }) => id));
    setAddingOn(null);
    if (isPlannedAlong) onPlannedAlong();
  }

  return (
    <Card
      title={
        <TextLink to="~revenue-items.show" params={{ revenue_item_id: item.id }}>
          {item.label}
        </TextLink>
      }
      subtitle={phaseItem ? undefined : 'Add it to a phase, and it can be planned.'}
      actions={
        phaseItem && (
          <>
            <BtnToggle
              size="sm"
              icon="plus"
              isActive={additionalProjectPhaseRevenueItems.includes(phaseItem)}
              tooltip="The next plan that you add for another item produces this one too"
              onClick={() => onMark(phaseItem)}
            >
              Plan Along
            </BtnToggle>
            {planned.length > 0 && <RebuildActualsButton revenueItem={item} items={planned} />}
          </>
        )
      }
    >
      <CardCells>
        {figures && (
          <>
            <CardCell
              label="Bid"
              hint={joinPresent(
                [
                  formatDollars(figures.totalAmountEstimate),
                  inPhases(figures.totalQuantityInPhases, figures.totalQuantityEstimate),
                ],
                ' · ',
              )}
            >
              {inUnit(figures.totalQuantityEstimate)}
            </CardCell>
            <CardCell
              label="Forecast"
              hint={joinPresent(
                [
                  formatDollars(figures.forecastAmountEstimate),
                  inPhases(figures.forecastQuantityInPhases, figures.forecastQuantityEstimate),
                  againstBid && `${againstBid} against the bid`,
                ],
                ' · ',
              )}
            >
              {inUnit(figures.forecastQuantityEstimate)}
            </CardCell>
          </>
        )}
        <CardCell
          label="Planned on these days"
          hint={
            figures &&
            (figures.hasBidPrice
              ? `${formatDollars(figures.totalPlannedAmount)} · ${percent(figures.progress)}`
              : 'No bid price')
          }
        >
          {inUnit(quantities.totalPlannedQuantity)}
        </CardCell>
        <CardCell
          label="Done"
          hint={
            allowFinancials &&
            figures &&
            `${formatDollars(figures.completedAmount)} · ${percent(figures.completedProgress)}`
          }
        >
          {inUnit(quantities.completedQuantity)}
        </CardCell>
        {figures && (
          <CardCell
            label="Remaining"
            hint={
              allowFinancials &&
              `${formatDollars(figures.remainingAmount)} · ${percent(figures.remainingProgress)}`
            }
          >
            {inUnit(figures.remainingQuantity)}
          </CardCell>
        )}
      </CardCells>

      <CardBody className="p-0">
        <ol className="flex flex-wrap gap-px bg-line md:grid md:grid-cols-7">
          {days.map((day) => {
            const onDay = planned.filter(({ jobProductionPlan: plan }) => plan?.startOn === day);

            return (
              <li
                key={day}
                className={cn(
                  'flex min-w-0 grow flex-col gap-2 bg-surface p-2',
                  // On a phone, days without plans share a line.
                  onDay.length > 0 ? 'max-md:basis-full' : 'max-md:basis-36',
                )}
              >
                <div className="flex min-h-7 items-center justify-between gap-1 text-xs text-ink-muted">
                  {formatDay(day, 'ddd, MMM D')}
                  {phaseItem && (
                    <Btn
                      variant="ghost"
                      size="xs"
                      icon="plus"
                      aria-label={`Plan ${item.name} on ${formatDay(day, 'MMM D')}`}
                      onClick={() => setAddingOn(day)}
                    />
                  )}
                </div>
                {onDay.map((each) => (
                  <PlanRevenueItemCard key={each.id} item={each} isHighlighted={addedIds.includes(each.id)} />
                ))}
              </li>
            );
          })}
        </ol>
      </CardBody>

      {addingOn && phaseItem && (
        <AddPlanDialog
          day={addingOn}
          {...{ projectId, brokerId }}
          projectRevenueItem={item}
          phaseItem={phaseItem}
          totalPlannedQuantity={quantities.quantityOfAllPlans}
          totalQuantityEstimate={figures ? figures.totalQuantityEstimate : null}
          additionalProjectPhaseRevenueItems={additionalProjectPhaseRevenueItems.filter(
            (each) => each.projectRevenueItem !== item,
          )}
          afterSave={(isPlannedAlong) => finish(planned, isPlannedAlong)}
          onCancel={() => setAddingOn(null)}
        />
      )}
    </Card>
  );
});
