import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { race, sleep, waitUntil } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import type { Maybe } from '@lib/values/presence';
import { CrashLog } from '@platform/error-reports/crash-log';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { Coordinates } from '@platform/maps/geometry';
import { CurrentPosition } from '@session/location/current-position';
import { LocationPermissions } from '@session/location/location-permissions';
import { SessionUser } from '@session/user/session-user';
import type { FormState } from '@ui/forms/form-controller';
import { PageForms } from '@ui/forms/page-forms';
import { Icon } from '@ui/icons/icon';
import { Spinner } from '@ui/loading/spinner';
import { observer } from 'mobx-react-lite';

const LONGEST_WAIT_MS = 30_000;

interface Props {
  during: string;
  driverId: Maybe<string>;
}

/**
 * Finds the position of the driver's device once, for a form that records where the truck is. The form can also be saved
 * without it. For other users this does nothing, because the office is not where the truck is.
 */
export class PositionFinder extends ViewState<Props> {
  @tracked accessor position: Coordinates | null = null;

  readonly isWithTruck = this.use(SessionUser).isInPerson(this.props.driverId);

  override setUp(): void {
    if (this.isWithTruck) this.setLocationTask.start();
  }

  readonly setLocationTask = task(this, function* (): Flow {
    const { isDriver, isLaborer } = this.use(SessionUser);

    try {
      if (isDriver || isLaborer)
        yield* this.use(LocationPermissions).refreshPermissionStatusTask.perform(true);
      this.position = yield* this.use(CurrentPosition).locate({ takesLateAnswer: true });
    } catch (failure) {
      this.warnAndLog(failure);
    }
  });

  /**
   * Waits up to half a minute for the phone's position, because a browser may wait forever for the user's permission. If the
   * user leaves the form, it is saved without a position.
   */
  *whenDone(form: FormState): Flow {
    form.entries.isGivenUp = true;
    yield* race([waitUntil(() => !this.setLocationTask.isRunning), sleep(LONGEST_WAIT_MS)]);
    // A user who is leaving would not see an error in the form. So a notice names the form.
    form.entries.isGivenUp = this.use(PageForms).isBeingLeft(form);
    if (!this.setLocationTask.isRunning) return;

    this.setLocationTask.cancelAll();
    this.warnAndLog(new Error('No position came in time.'));
  }

  private warnAndLog(failure: unknown): void {
    this.use(FlashMessages).warning('Not able to obtain your current location.');
    this.use(CrashLog).recordException(
      'error',
      `Not able to obtain current location during ${this.props.during}`,
      failure,
    );
  }
}

export const PositionStatus = observer(function PositionStatus({ finder }: { finder: PositionFinder }) {
  if (!finder.isWithTruck) return null;

  return (
    <output className="flex items-center gap-2 text-ink-muted">
      {finder.setLocationTask.isRunning ? (
        <>
          <Spinner /> finding current location
        </>
      ) : (
        <>
          <Icon name="location-arrow" tone={finder.position ? 'green' : 'orange'} />
          {finder.position ? 'Your location is recorded with it.' : 'It is recorded without a location.'}
        </>
      )}
    </output>
  );
});
