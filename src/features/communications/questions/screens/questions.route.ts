import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { dayBounds } from '@lib/dates/day-ranges';
import { readersZone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { dateRangeOptions } from '../date-range-options';
import { personFilter } from '../question-filter';

export class QuestionsScreen extends filteredScreen(
  namedAsWritten({
    startOn: filters.dayRange({
      label: 'Dates',
      end: 'endOn',
      sentAs: false,
      presets: (screen) => dateRangeOptions(screen.use(DateTimeFormatter).readersToday()),
    }),
    endOn: filters.day({ sentAs: false }),
    createdBy: personFilter('Created By', 'created_by'),
    askedBy: personFilter('Asked By', 'asked_by'),
    /** Set by links only. */
    askedByUser: filters.record({ model: 'user', attribute: 'name', label: 'User', sentAs: 'asked_by' }),
    assignedTo: personFilter('Assigned To', 'assigned_to'),
    isAssigned: filters.yesNo({ label: 'Assigned', sentAs: 'is-assigned' }),
    isTriaged: filters.yesNo({ label: 'Triaged', sentAs: 'is-triaged' }),
    withFeedback: filters.yesNo({ label: 'With Feedback', sentAs: 'with-feedback' }),
    withoutRelatedContent: filters.yesNo({
      label: 'Without Related Content',
      sentAs: 'without-related-content',
    }),
  }),
) {
  get dayBounds() {
    return dayBounds('created-at', this, readersZone(this.use(Clock)));
  }
}

export class QuestionsRoute extends Route {
  override screen = this.screenState(QuestionsScreen);

  override modelTask = pagedModelTask(this, 'question', () => ({
    sort: '-created-at',
    // Includes the memberships, because each asker is shown with their role.
    include: 'asked-by.memberships.organization,created-by,assigned-to',
    filter: { ...this.screen.filter, ...this.screen.dayBounds },
  }));
}
