import { countOf } from '@lib/text/pluralize';
import { Card } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { observer } from 'mobx-react-lite';
import { plannedTonsAt } from '../production/planned-quantity';
import type { MonitoredPlan } from '../records/monitored-plan';
import { minutesText, quantityText, whole } from './quantity-text';
import { usePlanTime } from './use-plan-time';

export const HeadlineFigures = observer(function HeadlineFigures({ plan }: { plan: MonitoredPlan }) {
  const time = usePlanTime(plan);
  const due = plannedTonsAt(plan.segments, plan.tick) ?? plan.plannedTons ?? 0;
  const lead = plan.tons - due;
  const rate = plan.actualProductionData.at(-1)?.y;
  const last = plan.projectedTransactions.at(-1);
  const plannedEndAt = plan.segments.at(-1)?.endAt ?? plan.endAt;

  return (
    <Card>
      <CardCells>
        <CardCell
          label="Delivered"
          hint={`of ${quantityText(plan, plan.plannedTons ?? 0)} · ${countOf(plan.transactions.length, 'load')}`}
        >
          {quantityText(plan, plan.tons)}
        </CardCell>
        <CardCell
          label={lead < 0 ? 'Behind Plan' : 'Ahead of Plan'}
          tone={lead < -plan.tonsAvg ? 'red' : undefined}
          hint={`${quantityText(plan, due)} due by now`}
        >
          {quantityText(plan, Math.abs(lead))}
        </CardCell>
        <CardCell label="Last Hour">{rate !== undefined && `${whole(rate)} tons`}</CardCell>
        <CardCell label="Average Cycle">{minutesText(plan.cycleMinsAvg)}</CardCell>
        <CardCell label="Trucks Working" hint={`of ${plan.brokerShifts.length}`}>
          {String(plan.brokerShifts.filter(({ isActive }) => isActive).length)}
        </CardCell>
        <CardCell label="Projected Last Load" hint={plannedEndAt && `Planned end ${time(plannedEndAt)}`}>
          {last && time(last.transactionAt)}
        </CardCell>
      </CardCells>
    </Card>
  );
});
