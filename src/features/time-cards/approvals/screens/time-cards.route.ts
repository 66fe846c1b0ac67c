import { assign } from '@core/reactive/assign';
import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import type { Transition } from '@core/router/transition';
import { sleep } from '@core/tasks/waits';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { addDays, type Day, validDay } from '@lib/dates/day';
import { dayBounds } from '@lib/dates/day-ranges';
import { readersZone } from '@lib/dates/zone';
import { splitCommaList } from '@lib/lists/membership';
import { Clock } from '@platform/clock/clock';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { TIME_CARD_STATUSES } from '@records/time-cards/time-card-statuses';
import { fullWidth } from '@session/layout/container';
import { SessionUser } from '@session/user/session-user';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { CARD_QUERY } from '../card-query';
import { INVOICE_STATES, statusFilterOf } from '../status-selection';

const FILTER_PAUSE_MS = 1000;
const PAGE_SIZE = 50;

const weekBefore = (today: string) => ({ startOn: addDays(today, -7), endOn: addDays(today, -1) });

export class TimeCardsScreen extends filteredScreen(
  namedAsWritten({
    timeCardSearchQuery: filters.search({ label: 'Search time cards', sentAs: false, isLocal: true }),
    startOn: filters.dayRange({
      label: 'Shift dates',
      end: 'endOn',
      sentAs: false,
      blankDays(screen) {
        const today = screen.use(DateTimeFormatter).readersToday();
        return { label: 'Today', startOn: today, endOn: today };
      },
      isLoneStartOneDay: true,
      presets(screen) {
        const today = screen.use(DateTimeFormatter).readersToday();
        const yesterday = addDays(today, -1);

        return [
          { label: 'Last two weeks', startOn: addDays(today, -14), endOn: yesterday },
          { label: 'Last one week', ...weekBefore(today) },
          { label: 'Yesterday', startOn: yesterday, endOn: yesterday },
          { label: 'Today', startOn: today, endOn: today },
        ];
      },
    }),
    endOn: filters.day({ sentAs: false }),
    status: filters.choice({
      options: [...TIME_CARD_STATUSES, ...INVOICE_STATES],
      isMultiple: true,
      sentAs: false,
    }),
    customer: recordFilters.customer(),
    trucker: recordFilters.trucker(),
    businessUnit: recordFilters.businessUnit({ sentAs: 'business-unit' }),
  }),
) {
  @queryParam({ replace: true }) accessor isShowingAttachments = false;
  @queryParam({ as: 'time-card-status', replace: true }) accessor isTimeCardStatusCardExpanded = false;
  @queryParam({ as: 'open', replace: true }) accessor timeCardStatusTab = 'summary';

  get firstDay(): Day {
    return validDay(this.startOn) ?? this.use(DateTimeFormatter).readersToday();
  }
}

export function showLastWeek(screen: TimeCardsScreen): void {
  assign(screen, weekBefore(screen.use(DateTimeFormatter).readersToday()));
}

export class TimeCardsRoute extends Route {
  override screen = this.screenState(TimeCardsScreen);
  override behaviours = [fullWidth()];

  private isNarrowing = false;

  override beforeModel({ isQueryOnly }: Transition): void {
    this.isNarrowing = isQueryOnly;
  }

  override modelTask = pagedModelTask(this, 'time-card.approvals.time-card', function* () {
    // Waits a moment, because users often change several filters in a row.
    if (this.isNarrowing) yield* sleep(FILTER_PAUSE_MS);
    this.isNarrowing = false;

    return { ...CARD_QUERY, filter: this.filter, sort: 'start-at', page: { limit: PAGE_SIZE } };
  });

  private get filter() {
    const { screen } = this;
    const endOn = validDay(screen.endOn) ?? screen.firstDay;

    return {
      'approvable-by': this.use(SessionUser).userId,
      ...statusFilterOf(splitCommaList(screen.status)),
      ...dayBounds('start-at', { startOn: screen.firstDay, endOn }, readersZone(this.use(Clock))),
      broker: this.param('branch_id'),
      ...screen.filter,
    };
  }
}
