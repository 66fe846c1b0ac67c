import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { Session } from '@session/user/session';
import { Confirm } from '@ui/overlays/confirm';

const QUESTION = {
  title: 'Log out now?',
  message: 'What has not been saved or sent yet may be lost.',
  confirmLabel: 'Log out',
  cancelLabel: 'Go back',
  isDestructive: true,
};

/** Logs the user out. If unsaved work would be lost, the user is asked first. */
export class CarefulLogout extends Service {
  readonly logoutTask = task(this, { policy: 'drop' }, function* (): Flow {
    if (!this.use(UnsavedWork).isEmpty && !(yield* this.use(Confirm).ask(QUESTION))) return;

    yield* this.use(Session).logoutTask.perform();
  });
}
