import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { tryDelete, trySave } from '@data/persistence/try-save';
import type { NamedOrganization } from '@features/management/action-items/responsible-organization';
import { SessionUser } from '@session/user/session-user';
import { Confirm } from '@ui/overlays/confirm';
import { responsibleForIncident } from './responsible-for-incident';

/** The actions on one root cause in the tree, such as deleting it. */
export class RootCauseActions extends ViewState<{
  incident: RecordOf<'incident'>;
  cause: RecordOf<'root-cause'>;
}> {
  @tracked accessor isEditing = false;
  @tracked accessor isAskingWhy = false;

  readonly toggleTriagedTask = task(this, { policy: 'enqueue' }, function* (): Flow {
    yield* trySave(this.props.cause, { isTriaged: !this.props.cause.isTriaged });
  });

  readonly deleteTask = task(this, { policy: 'drop' }, function* (): Flow {
    const question = {
      title: 'Delete this root cause?',
      confirmLabel: 'Delete Root Cause',
      isDestructive: true,
    };

    if (yield* this.use(Confirm).ask(question)) yield* tryDelete(this.props.cause);
  });

  readonly afterSaveActionItemTask = task(this, function* (): Flow {
    const { incident } = this.props;

    yield* incident.reloadHasManyTask.perform('allActionItems');
    yield* incident.reloadHasManyTask.perform('rootCauses', ['action-items']);
  });

  get organizations(): NamedOrganization[] {
    return responsibleForIncident(this.props.incident, this.use(SessionUser));
  }
}
