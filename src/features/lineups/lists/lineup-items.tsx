import type { Params } from '@core/router/route-name';
import { lineupLabel } from '@features/plans/lineups/offered-lineups';
import type { DayPart } from '@lib/dates/day-parts';
import { formatDay } from '@lib/dates/format-in-zone';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { capitalize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { lineupWindow } from '@records/lineups/lineup-window';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';
import type { LineupRow } from './records/lineup-list';

interface Placed {
  date: Maybe<string>;
  timeLabel: Maybe<DayPart>;
}

/** "Thu, Jun 11 · Night" */
const windowLabel = ({ date, timeLabel }: Placed) =>
  joinPresent([formatDay(date, 'ddd, MMM D'), capitalize(timeLabel)], ' · ');

const iconOf = ({ timeLabel }: Placed) => (timeLabel === 'night' ? 'moon' : 'sun');

interface LineupItemProps {
  lineup: Placed & { id: string; name: Maybe<string> };
  /** The lineup's organization. Pass it if the address does not name it. */
  within?: Params;
}

/** Shows a lineup in a list, with a link to its page. */
export const LineupItem = observer(function LineupItem({ lineup, within }: LineupItemProps) {
  return (
    <ListItem
      icon={iconOf(lineup)}
      title={lineupLabel(lineup)}
      aside={windowLabel(lineup)}
      link={{
        to: 'browse.branches.show.customers.show.lineups.show',
        params: { ...within, lineup_id: lineup.id },
      }}
    />
  );
});

/** Shows a branch's lineups, one row for each day or night. The row opens the page that shows all lineups of that time. */
export const WindowItems = observer(function WindowItems(props: {
  lineups: readonly LineupRow[];
  isDayKnown?: boolean;
  /** The branch. Pass it if the address does not name it. */
  within?: Params;
}) {
  const inOrder = sortBy(props.lineups, (lineup) => lineup.startAtMin?.getTime());

  return [...groupToMap(inOrder, windowLabel)].map(([label, lineups]) => {
    const [first] = lineups;
    const { date, timeLabel, timeZoneId } = first ?? {};
    const window = date && timeLabel ? lineupWindow(date, timeLabel, timeZoneId) : undefined;

    return (
      <ListItem
        key={label}
        icon={first && iconOf(first)}
        title={(props.isDayKnown && capitalize(first?.timeLabel)) || label}
        subtitle={joinPresent(uniq(lineups.map((lineup) => lineup.customer?.companyName)), ', ')}
        aside={countOf(lineups.length, 'lineup')}
        link={{
          to: 'browse.branches.show.lineups.show',
          params: props.within,
          query: {
            startAtMin: window?.startAtMin.toISOString(),
            startAtMax: window?.startAtMax.toISOString(),
          },
        }}
      />
    );
  });
});
