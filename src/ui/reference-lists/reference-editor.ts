import { errorObjectsOf } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RouteMember } from '@core/router/route-member';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import type { BaseModel } from '@data/records/base-model';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { ReferenceLinks } from './reference-links';
import { nameOf, type ReferenceList } from './reference-list';
import { createRecord } from './reference-records';

interface Props {
  list: ReferenceList;
  route: RouteMember;
  /** Undefined for a list on another record's page. Such a list has no screens of its own. */
  links?: ReferenceLinks;
  afterSave?: () => void;
  afterDestroy?: () => void;
}

/** Adds, changes and deletes the records of a list: on their own screens if they have any, and otherwise in dialogs. */
export class ReferenceEditor extends ViewState<Props> {
  @tracked accessor editing: BaseModel | null = null;
  @tracked accessor deleting: BaseModel | null = null;

  get canEdit(): boolean {
    return this.props.list.canEdit?.(this.props.route) ?? false;
  }

  get canCreate(): boolean {
    return this.props.list.canCreate?.(this.props.route) ?? this.canEdit;
  }

  canDelete(record: BaseModel): boolean {
    return this.canEdit && Boolean(this.props.list.canDelete?.(record));
  }

  override setUp(): void {
    this.onDestroy(() => {
      if (!this.editing?.isSaving) this.editing?.rollback();
    });
  }

  readonly add = (): void => {
    this.editing = createRecord(this.props.list, this.props.route);
  };

  edit(record: BaseModel): void {
    const screen = this.props.links?.edit(record);

    if (screen) this.props.route.transitionTo(screen.to, screen);
    else this.editing = record;
  }

  askToDelete(record: BaseModel): void {
    this.destroyTask.reset();
    this.deleting = record;
  }

  readonly close = (): void => {
    if (this.destroyTask.isRunning) return;

    this.editing = null;
    this.deleting = null;
  };

  /** Returns the server's refusal, if any. */
  readonly destroyTask = task(this, { policy: 'drop' }, function* (record: BaseModel) {
    const { list, afterDestroy } = this.props;
    const name = nameOf(record, list);

    try {
      yield* record.destroyRecord();
    } catch (failure) {
      if (list.failureMessages) this.use(FlashMessages).error(list.failureMessages.destroy);
      return errorObjectsOf(failure);
    }

    this.deleting = null;
    if (list.deletedMessage) this.use(FlashMessages).info(list.deletedMessage(name));
    afterDestroy?.();
    return [];
  });
}
