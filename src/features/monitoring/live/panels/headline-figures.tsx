import { addHours } from '@lib/dates/instant';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { Card } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { observer } from 'mobx-react-lite';
import type { MonitoredPlan } from '../records/monitored-plan';
import { minutesText, quantityText, whole } from './quantity-text';
import { usePlanTime } from './use-plan-time';

export const HeadlineFigures = observer(function HeadlineFigures({ plan }: { plan: MonitoredPlan }) {
  const time = usePlanTime(plan);
  const { tonsDue, plannedTons, plannedEndAt, transactions } = plan;
  const last = plan.projectedTransactions.at(-1);

  // The end of the last hour. While the plan is live, it is now, so that the rate drops when no loads arrive.
  const hourEndAt = plan.isLive ? plan.lastRefreshedAt : transactions.at(-1)?.transactionAt;
  const ofLastHour =
    hourEndAt && transactions.filter(({ transactionAt }) => transactionAt > addHours(hourEndAt, -1));

  return (
    <Card>
      <CardCells>
        <CardCell
          label="Delivered"
          hint={joinPresent(
            [!!plannedTons && `of ${quantityText(plan, plannedTons)}`, countOf(transactions.length, 'load')],
            ' · ',
          )}
        >
          {quantityText(plan, plan.tons)}
        </CardCell>
        {tonsDue === undefined ? (
          <CardCell
            label="Against Plan"
            hint={plannedTons ? !plan.startAt && 'The plan has no start time' : 'No tons are planned'}
          />
        ) : (
          <LeadCell plan={plan} tonsDue={tonsDue} />
        )}
        <CardCell label="Last Hour" hint={!plan.isLive && hourEndAt && `until ${time(hourEndAt)}`}>
          {ofLastHour && `${whole(sumBy(ofLastHour, 'tons'))} tons`}
        </CardCell>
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

const LeadCell = observer(function LeadCell({ plan, tonsDue }: { plan: MonitoredPlan; tonsDue: number }) {
  const lead = plan.tons - tonsDue;

  return (
    <CardCell
      label={lead < 0 ? 'Behind Plan' : 'Ahead of Plan'}
      tone={lead < -plan.tonsAvg ? 'red' : undefined}
      hint={`${quantityText(plan, tonsDue)} due by now`}
    >
      {quantityText(plan, Math.abs(lead))}
    </CardCell>
  );
});
