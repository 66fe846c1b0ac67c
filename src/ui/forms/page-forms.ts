import type { Route } from '@core/router/route';
import { Router } from '@core/router/router';
import { isLeaving, type Transition } from '@core/router/transition';
import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { race, sleep, waitUntil } from '@core/tasks/waits';
import { AccessToken } from '@platform/access-token/access-token';
import type { Unsubscribe } from '@platform/events/listeners';
import { Confirm } from '@ui/overlays/confirm';
import { DISCARD_QUESTION } from '@ui/overlays/use-careful-close';
import type { FormState } from './form-controller';

const LONGEST_CHECK_MS = 5000;

interface PageForm {
  route: Route;
  form: FormState;
}

/** The forms on screen. Before a link or Back takes one away that holds unsaved entries, the user is asked. */
export class PageForms extends Service {
  private readonly shown = new Set<PageForm>();

  constructor(app: App) {
    super(app);
    this.onDestroy(this.use(Router).addGate((transition) => this.admit(transition)));
  }

  /** Returns how to let go of it again. */
  add(shown: PageForm): Unsubscribe {
    this.shown.add(shown);
    return () => void this.shown.delete(shown);
  }

  /** Lets every form go without a question, as a user does who has agreed to it. */
  giveUp(): void {
    for (const { form } of this.shown) form.entries.giveUp();
  }

  private admit(transition: Transition): PromiseLike<void> | undefined {
    // Nobody could go on with a form after signing out.
    if (!this.use(AccessToken).value) return undefined;

    const losing = [...this.shown].filter(
      ({ route, form }) => form.hasUnsavedEntries && isLeaving(transition, route.node),
    );
    return losing.length > 0 ? this.askTask.perform(transition, losing) : undefined;
  }

  private readonly askTask = task(
    this,
    { policy: 'restartable' },
    function* (transition: Transition, losing: readonly PageForm[]): Flow {
      // Whoever has just pressed Save is asked only if that comes to nothing.
      yield* race([waitUntil(() => losing.every(({ form }) => !form.isChecking)), sleep(LONGEST_CHECK_MS)]);
      if (!losing.some(({ form }) => form.hasUnsavedEntries)) return;

      if (yield* this.use(Confirm).ask(DISCARD_QUESTION))
        for (const { form } of losing) form.entries.giveUp();
      else transition.abort();
    },
  );
}
