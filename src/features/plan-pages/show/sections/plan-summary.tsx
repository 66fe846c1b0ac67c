import { useService } from '@core/services/use-service';
import type { Loadable } from '@core/tasks/loadable';
import { useComputedTask } from '@core/views/use-computed-task';
import type { PlanProps } from '@features/plans/frame/plan';
import { PlanTimeline } from '@features/plans/timeline/plan-timeline';
import { countedLoads } from '@lib/hauling/tickets';
import { formatNumber } from '@lib/numbers/format-number';
import { countOf } from '@lib/text/pluralize';
import { Clock } from '@platform/clock/clock';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { startTimeOnDayOf } from '@records/plans/plan-start';
import { zoneOf } from '@records/zones/zone-of';
import { Card, CardBody } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { ProgressBar } from '@ui/loading/progress-bar';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { ProductionEstimate } from './production-estimate';

const CREW_INCLUDES = ['labor-requirements', 'equipment-requirements'].flatMap((list) => [
  list,
  `${list}.resource`,
  `${list}.resource-classification`,
  `${list}.project-cost-classification`,
]);

const whole = (value: number) => formatNumber(value, { precision: 0 });

/** Shows the plan's day at a glance: its times, crew, trucks and deliveries. */
export const PlanSummary = observer(function PlanSummary({
  plan,
  tickets,
}: PlanProps & { tickets: Loadable<unknown> }) {
  const { format: formatDateTime, formatEnd } = useService(DateTimeFormatter);
  const zone = { timeZone: zoneOf(plan) };
  const now = useService(Clock).now();
  // A template has a start time, but no day.
  const startAt = plan.startAt ?? startTimeOnDayOf(now, plan);

  // Loads the crew once. After that, the page's poll keeps it current.
  const crew = useComputedTask([plan.id, plan.isManagingCrewRequirements], function* ([, hasCrew]) {
    if (hasCrew) yield* plan.reload({ include: CREW_INCLUDES.join(',') });
    return hasCrew;
  });

  const members = crew.value ? [...plan.laborRequirements, ...plan.equipmentRequirements] : [];
  const shifts = plan.jobScheduleShifts.filter((shift) => !shift.cancelledAt);
  const [goal, tons] = [plan.resolvedGoalQuantity, plan.tons ?? 0];
  const loads = tickets.value ? countedLoads(plan.materialTransactions).length : 0;

  return (
    <Card>
      <CardCells>
        <CardCell
          label="Start"
          hint={plan.startTime && plan.endAt && `until ${formatEnd(plan.startAt, plan.endAt, zone)}`}
        >
          {plan.startTime && formatDateTime(startAt, 'LT', zone)}
        </CardCell>
        <CardCell label="Planned tons" hint={goal > 0 && `${whole(plan.resolvedGoalRate)} an hour`}>
          {goal > 0 ? whole(goal) : null}
        </CardCell>
        {plan.requiresTrucking && (
          <CardCell
            label="Trucks"
            hint={
              plan.tonsPerCycle ? `${formatNumber(plan.tonsPerCycle, { type: 'tons' })} tons a load` : null
            }
          >
            {shifts.length}
          </CardCell>
        )}
        {plan.isManagingCrewRequirements && (
          <CardCell
            label="Crew and equipment"
            isLoading={crew.isLoading}
            hint={crew.value && `${members.filter(({ resourceId }) => resourceId).length} assigned`}
          >
            {crew.value && members.length}
          </CardCell>
        )}
      </CardCells>

      <PlanTimeline plan={plan} className="px-gutter py-3" />

      {(tons > 0 || (goal > 0 && plan.isLive)) && (
        <CardBody>
          <ProgressBar
            label={loads > 0 ? `Delivered in ${countOf(loads, 'load')}` : 'Delivered'}
            value={tons}
            max={Math.max(goal, tons)}
            valueLabel={goal > 0 ? `${whole(tons)} of ${whole(goal)} tons` : `${whole(tons)} tons`}
          />
          {plan.isLive && <ProductionEstimate plan={plan} />}
        </CardBody>
      )}

      {[tickets, crew].map(
        (load, index) =>
          load.errors.length > 0 && (
            <CardBody key={index}>
              <FailedPart from={load} />
            </CardBody>
          ),
      )}
    </Card>
  );
});
