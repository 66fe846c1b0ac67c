import { formatJobName } from '@lib/labels/job-labels';
import { countOf } from '@lib/text/pluralize';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { planZone } from '@records/plans/plan-zone';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { ListItem } from '@ui/lists/list-item';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import type { LocatorPlan } from './records/locator-plan';

interface Props {
  plan: LocatorPlan;
  isReceiver: boolean;
  onPick: () => void;
}

/** A plan with its trucks, and when it would end with one more or one fewer. */
export const LocatorPlanItem = observer(function LocatorPlanItem({ plan, isReceiver, onPick }: Props) {
  const formatDateTime = useFormatDateTime();
  const timeOf = (at: Date | null | undefined) =>
    at && formatDateTime(at, 'LT', { timeZone: planZone(plan) });

  const name = formatJobName(plan);
  const endAt = plan.estimatedEndAt ?? plan.plannedEndAt;
  const [sooner, later] = [plan.estimatedEndAtWithTruckAddition, plan.estimatedEndAtWithTruckRemoval];
  const surplus = plan.actualSupplyDemandBalance?.surplusNoOfTrucks ?? 0;
  const active = plan.brokerShifts.filter((shift) => shift.isTruckActive).length;

  return (
    <ListItem
      title={name}
      subtitle={
        <>
          <Facts
            of={[
              `${timeOf(plan.startAt) ?? 'No time'}${endAt ? ` to ${timeOf(endAt)}` : ''}`,
              plan.customer?.companyName,
              countOf(plan.brokerShifts.length, 'truck'),
              active > 0 && `${active} at work`,
            ]}
          />
          {(sooner ?? later) && (
            <Facts
              of={[
                sooner && `1 more truck: done at ${timeOf(sooner)}`,
                later && `1 fewer: done at ${timeOf(later)}`,
              ]}
            />
          )}
        </>
      }
      aside={surplus < 0 && <Badge tone="red">{countOf(-surplus, 'truck')} short</Badge>}
      actions={
        <Btn
          size="sm"
          variant={isReceiver ? 'primary' : undefined}
          aria-pressed={isReceiver}
          aria-label={`Find trucks for ${name}`}
          onClick={onPick}
        >
          Find Trucks
        </Btn>
      }
    />
  );
});
