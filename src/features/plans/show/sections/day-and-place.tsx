import { Link } from '@core/router/link';
import { planListLink } from '@features/plans/navigation/day-links';
import { formatDay } from '@lib/dates/format-in-zone';
import { joinPresent } from '@lib/text/join';
import { observer } from 'mobx-react-lite';
import type { PlanProps } from '../plan';

/** The line under a plan's name. Its day leads to the other plans of that day. */
export const DayAndPlace = observer(function DayAndPlace({ plan }: PlanProps) {
  const { startOn, customer, jobSite, jobName, jobNumber } = plan;
  const place = joinPresent(
    [jobName && jobNumber, customer?.companyName, jobSite?.name === jobName ? null : jobSite?.name],
    ' · ',
  );

  if (!startOn) return place;

  return (
    <>
      <Link {...planListLink(startOn)} className="link">
        {formatDay(startOn, 'dddd, MMM D, YYYY')}
      </Link>
      {place && ` · ${place}`}
    </>
  );
});
