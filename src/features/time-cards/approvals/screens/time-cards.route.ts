import { assign } from '@core/reactive/assign';
import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import type { Transition } from '@core/router/transition';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { addDays } from '@lib/dates/day';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { TIME_CARD_STATUSES } from '@records/time-cards/time-card-statuses';
import { fullWidth } from '@session/layout/container';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { RowSelection } from '@ui/selection/row-selection';
import type { ApprovalCard } from '../records/approval-card';
import { INVOICE_STATES } from '../status-selection';

const weekBefore = (today: string) => ({ startOn: addDays(today, -7), endOn: addDays(today, -1) });

export class TimeCardsScreen extends filteredScreen(
  namedAsWritten({
    timeCardSearchQuery: filters.search({ label: 'Search time cards', sentAs: false }),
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
}

export function showLastWeek(screen: TimeCardsScreen): void {
  assign(screen, weekBefore(screen.use(DateTimeFormatter).readersToday()));
}

export class TimeCardsRoute extends Route {
  override screen = this.screenState(TimeCardsScreen);
  override behaviours = [fullWidth()];

  /** The ticks, and how many cards were listed, for whoever comes back from a card. */
  readonly kept = { selection: new RowSelection<ApprovalCard>(), length: 0 };

  override activate({ intent }: Transition): void {
    if (intent === 'history') return;

    this.kept.selection.clear();
    this.kept.length = 0;
  }
}
