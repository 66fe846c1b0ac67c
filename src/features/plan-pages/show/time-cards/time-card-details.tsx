import type { RecordOf } from '@core/store/record-types';
import { CostCodeSplit } from '@features/plans/cost-code-swap/cost-code-split';
import type { PlanProps } from '@features/plans/frame/plan';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { observer } from 'mobx-react-lite';

interface Props extends PlanProps {
  shift: RecordOf<'tender-job-schedule-shift'>;
  timeCard: RecordOf<'time-card'>;
}

export const TimeCardDetails = observer(function TimeCardDetails({ plan, shift, timeCard }: Props) {
  const formatDateTime = useFormatDateTime();
  const { startAt, endAtDate, totalHours } = timeCard;

  return (
    <Card shouldAnimate={false}>
      <CardRow label="Worked">
        {joinPresent(
          [startAt, endAtDate].map((at) => formatDateTime(at, 'LT', { timeZone: shift.timeZoneId })),
          ' – ',
        )}
      </CardRow>
      <CardRow label="Truck">
        {joinPresent([shift.trucker?.companyName, shift.tractor?.number, shift.trailer?.number], ' · ')}
      </CardRow>

      {timeCard.serviceTypeUnitOfMeasureQuantities.map(({ id, quantity, serviceTypeUnitOfMeasure: unit }) => (
        <CardRow key={id} label={unit?.name ?? 'Quantity'}>
          {formatNumber(quantity, { format: '0,0.[00]' })}
        </CardRow>
      ))}

      <CardRow label="Booked to">
        <CostCodeSplit
          plan={plan}
          label={joinPresent(['Time card', shift.driver?.name], ' of ')}
          subjectModelName="time-card"
          subjectId={timeCard.id}
          allocation={timeCard.timeCardCostCodeAllocation}
          totalDurationMinutes={totalHours ? Math.round(totalHours * 60) : undefined}
        />
      </CardRow>
    </Card>
  );
});
