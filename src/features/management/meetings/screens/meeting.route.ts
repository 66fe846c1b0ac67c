import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { type ModelTask, modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';
import { MEETING_QUERY } from '../page/meeting-query';

type Meeting = RecordOf<'meeting'>;

/** Loads the meeting once for its page and its form. */
export class MeetingRoute extends Route {
  private readonly kind = this.routeName.includes('.safety-meeting.') ? 'Safety Meeting' : 'Meeting';

  override behaviours = [
    pageTitle(
      () => `${this.kind} #${this.param('meeting_id')}`,
      () => this.modelTask.value?.subject || this.kind,
    ),
  ];

  override modelTask: ModelTask<Meeting> = modelTask(this, function* (): Flow<Meeting> {
    return yield* this.use(Store).find('meeting', this.param('meeting_id'), {
      ...MEETING_QUERY,
      reload: true,
    });
  });
}
