import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { Fetch } from '@data/persistence/fetch';
import type { Maybe } from '@lib/values/presence';

/** Asks the server whether the signed-in user may change a user, without loading that user's record. */
export class CurrentUser extends Service {
  readonly canUpdateUserTask = task(this, function* (userId: Maybe<string>): Flow<boolean> {
    return !!userId && Boolean(yield* this.use(Fetch).meta('user', userId, 'current_user_can_update'));
  });
}
