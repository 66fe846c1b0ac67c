import type { Params } from '@core/router/route-name';
import type { Flow } from '@core/tasks/run';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import { startPoll } from '@data/polling/poll';
import { isBefore } from '@lib/dates/compare-dates';
import { addDays, endOfDay, startOfDay } from '@lib/dates/day';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { LineupItem, WindowItems } from './lineup-items';
import { loadLineups } from './load-lineups';
import type { LineupRow } from './records/lineup-list';

const POLLING_FREQUENCY = 60_000;
const MOST_CUSTOMER_LINEUPS = 10;

interface Props {
  of: { broker: string } | { customer: string };
  /** Lists and panels with the same poller name refresh together. */
  pollerName?: string;
  /** The organization's ids. Pass them, and its name, on a page that is not its own. */
  within?: Params;
  organizationName?: string;
}

class UpcomingLineupsState extends ViewState<Props> {
  readonly lineups = modelTask(this, function* (): Flow<LineupRow[]> {
    const zone = this.use(NavHierarchy).branchTimeZoneId;
    const firstDay = this.use(DateTimeFormatter).today(zone);
    const lastDay = addDays(firstDay, 1);

    const lineups = yield* loadLineups(this, { of: this.props.of, firstDay, lastDay, sort: '-created-at' });

    // Only the start counts, because tomorrow's night ends on the day after.
    return lineups.filter(
      ({ startAtMin }) =>
        isBefore(startOfDay(firstDay, zone), startAtMin) && isBefore(startAtMin, endOfDay(lastDay, zone)),
    );
  });

  override setUp(): void {
    this.watch(
      // The branch's time zone may load later. Then the lineups load again.
      () => ({ ...this.props.of, zone: this.use(NavHierarchy).branchTimeZoneId }),
      () => this.lineups.start(),
    );
    startPoll(this, { every: POLLING_FREQUENCY, sharedAs: this.props.pollerName }, function* (): Flow {
      this.lineups.reload();
      yield* this.lineups.wait();
    });
  }
}

/** Today's and tomorrow's lineups of a branch or a customer. */
export const UpcomingLineups = observer(function UpcomingLineups(props: Props) {
  const { lineups } = useViewState(UpcomingLineupsState, props);

  return (
    <Card title="Upcoming Lineups" subtitle={props.organizationName}>
      <LoadedItems from={lineups} empty={{ icon: 'lineup', title: 'No lineups today or tomorrow' }}>
        {(rows) => (
          <List size="sm" aria-label="Upcoming lineups">
            {'broker' in props.of ? (
              <WindowItems lineups={rows} within={props.within} />
            ) : (
              rows
                .slice(0, MOST_CUSTOMER_LINEUPS)
                .map((lineup) => <LineupItem key={lineup.id} lineup={lineup} within={props.within} />)
            )}
          </List>
        )}
      </LoadedItems>
    </Card>
  );
});
