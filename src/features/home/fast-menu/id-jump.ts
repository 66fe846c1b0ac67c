import { Admission } from '@core/router/admission';
import type { LinkTarget } from '@core/router/link-target';
import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { orIfRefused } from '@data/loading/or-if-refused';
import { Store } from '@data/store/store';
import { FlashMessages } from '@platform/flash/flash-messages';
import { DEFAULT_MESSAGE } from '@session/guards/deny-admission';
import { SessionUser } from '@session/user/session-user';
import { JUMP_TO_OPTIONS, type JumpToType } from './jump-to-options';

/** Opens a record whose id was typed. */
export class IdJump extends Service {
  /** Returns whether the record's page opens. If not, the user is told, and stays on the present page. */
  readonly jumpTask = task(
    this as IdJump,
    { policy: 'drop' },
    function* (type: JumpToType, typed: string): Flow<boolean> {
      const id = typed.trim();
      if (!id) return false;

      const link = yield* this.#find(type, id);
      const router = this.use(Router);

      if (!link || !router.resolve(link)) {
        this.use(FlashMessages).error(`Couldn't find a ${JUMP_TO_OPTIONS[type].label} with id ${id}!`);
        return false;
      }
      if (!this.use(Admission).isOpen(link)) {
        this.use(FlashMessages).warning(DEFAULT_MESSAGE);
        return false;
      }

      router.navigate({ ...link, replace: true });
      return true;
    },
  );

  isJumpingTo(type: JumpToType): boolean {
    return this.jumpTask.runs.some(({ args }) => args[0] === type);
  }

  *#find(type: JumpToType, id: string): Flow<LinkTarget | undefined> {
    const { isAdmin, membershipOptions } = this.use(SessionUser);
    const branchIds = membershipOptions.brokerMemberships.map(({ organizationId }) => organizationId);
    const filter = { id, ...(!isAdmin && branchIds.length > 0 && { broker: branchIds.join(',') }) };

    const { include } = JUMP_TO_OPTIONS[type];
    const [record] = yield* orIfRefused(this.use(Store).query(type, { filter, include }), []);
    // The table ties each type to its own record, which the compiler cannot follow through a variable.
    const linkTo = JUMP_TO_OPTIONS[type].linkTo as (found: unknown, app: typeof this.app) => LinkTarget;

    return record && linkTo(record, this.app);
  }
}
