import { isRefusal } from '@core/errors/server-error';
import type { RecordOf } from '@core/store/record-types';
import type { Run } from '@core/tasks/run';
import { saveValidValues, saveValues } from '@data/persistence/save-values';
import { toTheEnd } from '@data/persistence/to-the-end';
import { Store } from '@data/store/store';
import { REQUEST_INCLUDES } from '@features/incidents/requests/decisions';
import { startOfMinute } from '@lib/dates/instant';
import { onDayOfWork } from '@lib/dates/time-ranges';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { draftOf } from '@ui/forms/draft';

export interface RequestedShift {
  shiftId: string;
  /** The driver's id. */
  createdById: string;
  /** The plan's id. With it, the user can pick the times on a chart. Without it, they are typed. */
  planId: Maybe<string>;
  /** The time when the driver started. It is undefined before the check-in. */
  startAt: Maybe<Date>;
  /** The planned start of the shift. */
  scheduledStartAt: Maybe<Date>;
  timeZoneId: Maybe<Zone>;
}

type Request = RecordOf<'incident-request'>;

interface Props extends RequestedShift {
  request?: Request;
}

export class IncidentRequestDraft extends draftOf('incident-request', ['description', 'startAt', 'endAt'], {
  from: ({ request }: Props) => request,
  // Most drivers report what is happening now.
  defaults: ({ startAt, scheduledStartAt, timeZoneId }: Props, app) => ({
    startAt: onDayOfWork(
      startOfMinute(app.use(Clock).now()),
      startAt ?? scheduledStartAt,
      app.use(NavHierarchy).timeZoneIdFor(timeZoneId),
    ),
  }),
}) {
  /** The saved request. After a failure, the next try changes this one and does not create a second. */
  private saved = this.props.request;

  /** Saves the request. If the server refuses the description, this saves it as a comment. */
  save(): Run<Request> {
    return toTheEnd(this, function* () {
      try {
        return yield* this.saveFields();
      } catch (failure) {
        if (!this.description || !isRefusal(failure)) throw failure;
      }

      const request = yield* this.saveFields({ description: undefined });
      const comment = this.use(Store).create('comment', { createdById: this.props.createdById });
      comment.pointAt('commentable', request);
      yield* saveValues(comment, { body: this.description });

      return request;
    });
  }

  private *saveFields(replaced: Partial<Pick<Request, 'description'>> = {}) {
    const { shiftId: tenderJobScheduleShiftId } = this.props;
    const request = this.saved ?? this.use(Store).create('incident-request', { tenderJobScheduleShiftId });

    const values = { ...this.changesTo(request), ...replaced };
    return (this.saved = yield* saveValidValues(request, values, { include: REQUEST_INCLUDES }));
  }
}
