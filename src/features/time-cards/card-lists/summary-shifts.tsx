import { useRoute } from '@core/router/use-route';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { InfiniteScroll } from '@data/paging/infinite-scroll';
import { startFilter } from '@features/hauling/filters/start-filter';
import { truckerShiftLink } from '@features/shifts/frame/shift-links';
import { ShiftProgressBadge } from '@features/shifts/progress/shift-progress-badge';
import { TrailerNumber } from '@features/shifts/rows/trailer-number';
import { formatJobLabel } from '@lib/labels/job-labels';
import { Clock } from '@platform/clock/clock';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { UserRoute } from '@session/perspectives/user-route';
import { Card, CardBody } from '@ui/cards/card';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import type { CardSummaryScreen } from './screens/card-summary.route';

const INCLUDES = [
  'job-schedule-shift.broker',
  'job-schedule-shift.job.job-production-plan',
  'accepted-trucker',
  'service-events',
  'time-cards',
  'trailer',
  'tractor',
].join(',');

interface Props {
  userId: string;
  screen: CardSummaryScreen;
}

/** Loads one page at a time, because a driver may have thousands of shifts. */
class SummaryShifts extends ViewState<Props> {
  readonly pages = new InfiniteScroll(this, 'tender-job-schedule-shift');

  override setUp(): void {
    this.watch(
      () => JSON.stringify([this.props.userId, this.dates, this.props.screen.filter]),
      () => this.load(),
    );
  }

  private get dates() {
    const { startOnMin: startDate, startOnMax: endDate, relativeStartTime } = this.props.screen;

    return { startDate, endDate, relativeStartTime };
  }

  private load(): void {
    this.pages.start({
      filter: {
        'seller-operations-contact': this.props.userId,
        cancelled: 'false',
        'related-tender-status': 'accepted',
        ...this.props.screen.filter,
        ...startFilter(this.dates, this.use(Clock).now()),
      },
      include: INCLUDES,
      sort: '-start-at,-updated_at',
    });
  }
}

/** The shifts behind the totals, also those that have no time card yet. */
export const SummaryShiftsCard = observer(function SummaryShiftsCard({
  screen,
}: {
  screen: CardSummaryScreen;
}) {
  const { pages } = useViewState(SummaryShifts, { userId: useRoute(UserRoute).id, screen });
  const formatWhen = useFormatWhen();

  return (
    <Card title="Shifts" shouldAnimate={false}>
      <CardBody>
        <ListFilters screen={screen} />
      </CardBody>
      <LoadedList
        aria-label="Shifts"
        from={pages}
        empty={emptyOrNoMatches(screen, { icon: 'job-schedule-shift', title: 'No shifts in these dates' })}
      >
        {(shift) => (
          <ListItem
            link={truckerShiftLink(shift)}
            title={formatWhen(shift.startAt, { timeZone: zoneOf(shift) })}
            subtitle={formatJobLabel(shift.jobProductionPlan)}
            aside={
              <>
                <TrailerNumber trailer={shift.trailer?.number} tractor={shift.tractor?.number} />
                <ShiftProgressBadge shift={shift} />
              </>
            }
          />
        )}
      </LoadedList>
    </Card>
  );
});
