import { useService } from '@core/services/use-service';
import { formatJobName } from '@lib/labels/job-labels';
import { countOf } from '@lib/text/pluralize';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { setbackOf } from '@records/plans/status/setback-of';
import { zoneOf } from '@records/zones/zone-of';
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

/** Shows a plan with its trucks, and when the plan would end with one truck more or fewer. */
export const LocatorPlanItem = observer(function LocatorPlanItem({ plan, isReceiver, onPick }: Props) {
  const { formatEnd, formatRange } = useService(DateTimeFormatter);
  const zone = { timeZone: zoneOf(plan) };

  const name = formatJobName(plan);
  const { idleSince } = plan;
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
              setbackOf(plan),
              plan.startAt ? formatRange(plan.startAt, endAt, zone) : 'No time',
              plan.customer?.companyName,
              countOf(plan.brokerShifts.length, 'truck'),
              active > 0 && `${active} at work`,
              idleSince &&
                (plan.tons > 0 ? `No load since ${formatEnd(plan.startAt, idleSince, zone)}` : 'No load yet'),
            ]}
          />
          {!idleSince && (sooner ?? later) && (
            <Facts
              of={[
                sooner && `1 more truck: done at ${formatEnd(plan.startAt, sooner, zone)}`,
                later && `1 fewer: done at ${formatEnd(plan.startAt, later, zone)}`,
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
