import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { companyOf } from '@features/management/companies/company';
import { addHours } from '@lib/dates/instant';
import { buildNewTime } from '@lib/dates/time-of-day';
import { Clock } from '@platform/clock/clock';
import { zoneOf } from '@records/zones/zone-of';
import type { MeetingDraftProps } from '../form/meeting-draft';
import { MEETING_QUERY } from '../page/meeting-query';

class NewMeetingScreen extends Screen {
  @queryParam({ as: 'sourceMeetingId', refreshModel: true }) accessor sourceMeetingId = '';
}

export class NewMeetingRoute extends Route {
  override screen = this.screenState(NewMeetingScreen);

  override modelTask = modelTask(this, function* (): Flow<MeetingDraftProps> {
    const store = this.use(Store);
    const host = companyOf(this);
    const { sourceMeetingId } = this.screen;

    const organization = yield* store.find(host.type, host.id);
    if (sourceMeetingId) {
      return {
        host,
        source: yield* store.find('meeting', sourceMeetingId, { ...MEETING_QUERY, reload: true }),
      };
    }

    // Starts at the next full hour. Without a start, the meeting would be in no list, because the lists go by day.
    const nextHour = buildNewTime(addHours(this.use(Clock).now(), 1), zoneOf(organization), {
      minute: 0,
      second: 0,
      millisecond: 0,
    });
    return { host, initial: { startAt: nextHour, explicitTimeZoneId: organization.defaultTimeZoneId } };
  });

  override deactivate(): void {
    this.screen.resetQuery('sourceMeetingId');
  }
}
