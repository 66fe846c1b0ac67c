import { Link } from '@core/router/link';
import type { PlanProps } from '@features/plans/frame/plan';
import { planTitle } from '@features/plans/frame/plan-title';
import { planListLink } from '@features/plans/navigation/day-links';
import { formatDay } from '@lib/dates/format-in-zone';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';

/** The line under a plan's name. Its day leads to the other plans of that day. */
export const DayAndPlace = observer(function DayAndPlace({ plan }: PlanProps) {
  const { startOn, customer, jobSite, jobName, jobNumber } = plan;

  const day = startOn && (
    <Link {...planListLink(startOn)} className="link -outline-offset-2">
      {formatDay(startOn, 'dddd, MMM D, YYYY')}
    </Link>
  );
  const place = jobSite?.name === planTitle(plan) ? null : jobSite?.name;

  return <Facts of={[day, jobName && jobNumber, customer?.companyName, place]} />;
});
