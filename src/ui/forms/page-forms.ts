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

const PATIENCE_MS = 5000;

const STILL_SAVING = {
  title: 'Still saving',
  message:
    'You will go on as soon as all is saved, files too. If you leave now, the saving goes on, but what fails is lost.',
  confirmLabel: 'Leave now',
  cancelLabel: 'Stay here',
  isDestructive: true,
};

interface PageForm {
  route: Route;
  form: FormState;
}

/**
 * Knows the forms on the page. If a link or Back would close a form with unsaved entries, it asks the user first. If the form is
 * being saved, it waits. If the save then fails, the form stays open.
 */
export class PageForms extends Service {
  private readonly shown = new Set<PageForm>();

  constructor(app: App) {
    super(app);
    this.onDestroy(this.use(Router).addGate((transition) => this.admit(transition)));
  }

  /** Returns a function that removes the form. */
  add(shown: PageForm): Unsubscribe {
    this.shown.add(shown);
    return () => void this.shown.delete(shown);
  }

  /** Whether the form closes when the next page opens. */
  isBeingLeft(form: FormState): boolean {
    const { pending } = this.use(Router);
    return !!pending && this.leftBy(pending).includes(form);
  }

  /** Lets all forms close without a question, because the user has agreed. */
  giveUp(): void {
    for (const { form } of this.shown) form.entries.giveUp();
  }

  private leftBy(transition: Transition): FormState[] {
    return [...this.shown].flatMap(({ route, form }) => (isLeaving(transition, route.node) ? form : []));
  }

  private admit(transition: Transition): PromiseLike<void> | undefined {
    this.leaveTask.cancelAll();
    // After signing out, nobody could go on with a form. So do not ask.
    if (!this.use(AccessToken).value) return undefined;

    const atStake = this.leftBy(transition).filter(
      (form) => form.hasUnsavedEntries || (form.isSaving && !form.entries.isGivenUp),
    );
    return atStake.length > 0 ? this.leaveTask.perform(transition, atStake) : undefined;
  }

  private readonly leaveTask = task(
    this,
    function* (transition: Transition, forms: readonly FormState[]): Flow {
      if (yield* this.mayLeave(forms)) for (const form of forms) form.entries.giveUp();
      else transition.abort();
    },
  );

  private *mayLeave(forms: readonly FormState[]): Flow<boolean> {
    const saving = forms.filter((form) => form.isSaving);
    const isOver = () => saving.every((form) => !form.isSaving);

    yield* race([waitUntil(isOver), sleep(PATIENCE_MS)]);
    const goesOn = isOver() || (yield* race([waitUntil(isOver), this.use(Confirm).ask(STILL_SAVING)]));
    if (!goesOn || saving.some(({ submitTask }) => submitTask.last?.value === false)) return false;

    const isChanged = forms.some((form) => form.hasUnsavedEntries && !form.isSaving);
    return !isChanged || (yield* this.use(Confirm).ask(DISCARD_QUESTION));
  }
}
