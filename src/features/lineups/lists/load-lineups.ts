import type { Owner } from '@core/services/owner';
import type { Run } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { type Day, endOfDay, startOfDay } from '@lib/dates/day';
import { inZone } from '@lib/dates/instant';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { LineupRow } from './records/lineup-list';

interface Request {
  of: { broker: string } | { customer: string };
  /** Days in the branch's time zone. */
  firstDay: Day;
  lastDay: Day;
  sort: string;
}

export function loadLineups(
  owner: Pick<Owner, 'use'>,
  { of, firstDay, lastDay, sort }: Request,
): Run<LineupRow[]> {
  const zone = owner.use(NavHierarchy).branchTimeZoneId;

  return owner.use(QueryAll).perform('lineup.list.lineup', {
    filter: {
      'start-at-min-min': inZone(startOfDay(firstDay, zone), zone).toISO(),
      'start-at-min-max': inZone(endOfDay(lastDay, zone), zone).toISO(),
      ...of,
    },
    sort,
    include: 'customer,customer.broker',
  });
}
