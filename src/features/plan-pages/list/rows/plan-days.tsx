import { useService } from '@core/services/use-service';
import { addDays, type Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Badge } from '@ui/badges/badge';
import { CARD_SURFACE } from '@ui/cards/card-surface';
import { useToday } from '@ui/dates/use-today';
import { Heading } from '@ui/layout/heading';
import { InViewportTrigger } from '@ui/scrolling/in-viewport-trigger';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import type { ListMode } from '../list-mode';
import type { PlanListDay } from '../plan-list';
import { PlanRow } from './plan-row';

interface Props {
  days: readonly PlanListDay[];
  /** True while more plans of these days are loading. */
  isIncomplete?: boolean;
  mode: ListMode;
  showsCustomer: boolean;
  /** The number of rows to draw, over all days. */
  rowLimit: number;
  onReachEnd: () => void;
}

export function PlanDays({ days, isIncomplete, mode, showsCustomer, rowLimit, onReachEnd }: Props) {
  const rowCountOf = (some: readonly PlanListDay[]) => sumBy(some, (day) => day.jobProductionPlans.length);

  return (
    <div className="@container grid grid-cols-1 gap-4">
      {days.map((day, index) => {
        const room = rowLimit - rowCountOf(days.slice(0, index));
        if (room <= 0) return null;

        return (
          <div key={day.startOn} className={CARD_SURFACE}>
            <DayHeader day={day} isIncomplete={isIncomplete} />
            <ul aria-label={`Plans of ${formatDay(day.startOn, 'LL')}`} className="divide-y">
              {day.jobProductionPlans.slice(0, room).map((plan) => (
                <PlanRow key={plan.id} {...{ plan, mode, showsCustomer }} listedOn={day.startOn} />
              ))}
            </ul>
          </div>
        );
      })}

      {rowCountOf(days) > rowLimit && (
        <InViewportTrigger key={rowLimit} onEnter={onReachEnd} tolerance={600} />
      )}
    </div>
  );
}

const DayHeader = observer(function DayHeader({
  day: { startOn, jobProductionPlans },
  isIncomplete,
}: Pick<Props, 'isIncomplete'> & { day: PlanListDay }) {
  const { planningTimeZoneId } = useService(NavHierarchy);
  const today = useToday(planningTimeZoneId);
  const nickname = nicknameOf(startOn, today);
  // Night work is listed on both of its days, but counts only on the first.
  const starting = jobProductionPlans.filter((plan) => plan.startOn === startOn);
  const going = starting.filter((plan) => !isCalledOff(plan));
  const calledOffCount = starting.length - going.length;
  const truckCount = sumBy(going, (plan) => plan.liveShifts.length);
  const carriedOverCount = jobProductionPlans.length - starting.length;
  const isThisYear = startOn.slice(0, 4) === today.slice(0, 4);

  return (
    <div className="sticky top-title-bar z-10 flex flex-wrap items-center gap-x-3 gap-y-0.5 border-b bg-sunken px-gutter py-2">
      <Heading className="font-semibold">
        {formatDay(startOn, isThisYear ? 'dddd, MMM D' : 'dddd, MMM D, YYYY')}
      </Heading>
      {nickname && <Badge tone={startOn === today ? 'accent' : 'grey'}>{nickname}</Badge>}
      <div className="text-[0.8125rem] text-ink-muted tabular-nums sm:ml-auto">
        <Facts
          of={[
            joinPresent([isIncomplete && 'So far', countOf(going.length, 'plan')]),
            countOf(truckCount, 'truck'),
            `${formatNumber(sumBy(going, 'quantityViaMaterialTypes'), { format: '0,0' })} tons`,
            calledOffCount > 0 && `${calledOffCount} called off`,
            carriedOverCount > 0 && `${carriedOverCount} from the night before`,
          ]}
        />
      </div>
    </div>
  );
});

function nicknameOf(day: Day, today: Day): string | undefined {
  return { [addDays(today, -1)]: 'Yesterday', [today]: 'Today', [addDays(today, 1)]: 'Tomorrow' }[day];
}
