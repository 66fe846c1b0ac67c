import { errorObjectsOf, type ErrorObject } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { NavigationOptions } from '@core/router/link-target';
import type { RouteName } from '@core/router/route-name';
import { Router } from '@core/router/router';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { FlashMessages } from '@platform/flash/flash-messages';
import { AutosaveGroup } from '@ui/inline-editors/autosave-group';
import type { SaveState } from '@ui/inputs/input-props';

export type NextScreen = NavigationOptions & { to: RouteName };

export class PlanEditState extends ViewState<PlanEditorProps & { onRefused: () => void }> {
  readonly editors = new AutosaveGroup();

  /** The reasons why the last manual save of the plan itself was refused. An editor shows its own refusal. */
  @tracked accessor serverErrors: readonly ErrorObject[] = [];

  get saveState(): SaveState {
    if (this.props.plan.isSaving) return 'saving';

    return this.serverErrors.length > 0 ? 'failed' : this.editors.saveState;
  }

  /** Saves everything that is not saved yet, and then opens another screen. If the server refuses, the user stays here. */
  manualSaveTask = task(this, { policy: 'drop' }, function* ({ to, ...options }: NextScreen) {
    this.serverErrors = [];

    if ((yield* this.editors.saveAll()) && (yield* this.savePlan())) {
      this.use(FlashMessages).success('Saved.');
      this.use(Router).transitionTo(to, options);
    } else {
      this.use(FlashMessages).error('Error saving plan.');
      this.props.onRefused();
    }
  });

  private *savePlan(): Flow<boolean> {
    try {
      yield* saveValues(this.props.plan);
      return true;
    } catch (failure) {
      this.serverErrors = errorObjectsOf(failure);
      return false;
    }
  }
}
