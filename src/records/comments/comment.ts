import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, string } from '@core/store/fields';
import { wireTypeOf } from '@core/store/names';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { trySave } from '@data/persistence/try-save';
import { record } from '@data/records/record';
import { SessionUser } from '@session/user/session-user';

export const COMMENT_SAVE_INCLUDES = [
  'created-by',
  'file-attachments',
  'trucker-shift-set',
  'trucker-shift-set.driver',
  'trucker-shift-set.trucker',
];

/** A comment on another record. That record need not be loaded: `commentableModelName` and `commentableId` also name it. */
export class Comment extends record(
  'comment',
  {
    body: string({ default: '' }),
    isAdminOnly: boolean({ default: false }),
    /** If true, the comment is not among the driver's messages. */
    doNotNotify: boolean({ default: false }),
    includeInRecap: boolean({ default: false }),
    createdAt: dateTime({ readOnly: true }),
    updatedAt: dateTime({ readOnly: true }),
    /** Whether the comment is open in an editor. */
    isEditing: boolean({ default: false, clientOnly: true }),

    commentable: belongsTo('commentable', { polymorphic: true }),
    truckerShiftSet: belongsTo('trucker-shift-set'),
    createdBy: belongsTo('user'),
  },
  { is: ['attachable'] },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ body: validates.presence() }));
  }

  /** The target's type as the server names it, such as "trucker-shift-sets". */
  get commentableDataType(): string | undefined {
    return this.commentableModelName ? wireTypeOf(this.commentableModelName) : undefined;
  }

  get isEdited(): boolean {
    return this.createdAt?.getTime() !== this.updatedAt?.getTime();
  }

  get isEditable(): boolean {
    const { isAdmin, userId } = this.use(SessionUser);
    return isAdmin || (Boolean(userId) && this.createdById === userId);
  }

  get isVisible(): boolean {
    return !this.isAdminOnly || this.use(SessionUser).isAdmin;
  }

  /** While this is true, polls skip the comments. Otherwise, a poll could overwrite the comment that is being saved. */
  get isSaveTaskRunning(): boolean {
    return this.saveTask.isRunning || this.isSaving;
  }

  /**
   * Saves the comment, then links the files that were added while the user wrote it. If a file is refused, the user reads why.
   */
  @lazy get saveTask(): Task<void> {
    return task(this as Comment, function* (): Flow {
      // Read this before the save. Its response lists only the files that are already linked.
      const files = (this.getValue('fileAttachments') ?? []) as RecordOf<'file-attachment'>[];

      yield* this.save({ include: COMMENT_SAVE_INCLUDES });

      for (const file of files) yield* trySave(file, { attachedTo: this });
    });
  }
}
