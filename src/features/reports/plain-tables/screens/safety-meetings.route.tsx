import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { monitoredFilter } from '@features/reports/monitors/monitored';
import { groupToMap } from '@lib/lists/group-by';
import { PAST_WEEK } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

const LOCAL = { isLocal: true, sentAs: false } as const;

class SafetyMeetingsScreen extends reportScreen(PAST_WEEK, {
  organizer: recordFilters.user({ ...LOCAL, label: 'Organizer' }),
  attendee: recordFilters.user({ ...LOCAL, label: 'Attendee' }),
}) {}

export class SafetyMeetingsRoute extends Route {
  override screen = this.screenState(SafetyMeetingsScreen);

  /** Loads the safety meetings that were held for the plans of a period, each with its plans. */
  override modelTask = modelTask(this, function* () {
    const { startOn, endOn } = this.screen.period;

    const plans = yield* this.use(QueryAll).perform('safety-meeting-report.job-production-plan', {
      filter: { ...monitoredFilter(this.screen.params), 'start-on-min': startOn, 'start-on-max': endOn },
      sort: '-start-on',
      include: 'safety-meeting.organizer,safety-meeting.meeting-attendees.user',
    });

    return [...groupToMap(plans, (plan) => plan.safetyMeeting)].flatMap(([meeting, own]) =>
      meeting ? { id: meeting.id, meeting, plans: own } : [],
    );
  });
}
