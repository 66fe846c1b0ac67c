import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { Fetch } from '@data/persistence/fetch';
import type { Maybe } from '@lib/values/presence';

/** Asks the server a single question about a user, without loading that user's record. */
export class CurrentUser extends Service {
  readonly canUpdateUserTask = task(this, (userId: Maybe<string>) =>
    this.ask(userId, 'current_user_can_update'),
  );

  readonly isCurrentUserOnActiveShift = task(this, (userId: Maybe<string>) =>
    this.ask(userId, 'is_driver_on_active_shift'),
  );

  private *ask(userId: Maybe<string>, key: string): Flow<boolean> {
    if (!userId) return false;

    return Boolean(yield* this.use(Fetch).meta('user', userId, key));
  }
}
