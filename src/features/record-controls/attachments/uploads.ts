import { type ErrorObject, errorObjectsOf, noResponse } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { waitUntil } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import type { BaseModel } from '@data/records/base-model';
import { AsyncFileUploadService, type Uploader } from '@data/uploads/async-file-upload-service';
import { FileUploader } from '@data/uploads/file-uploader';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { FlashMessages } from '@platform/flash/flash-messages';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { SessionUser } from '@session/user/session-user';

export class Upload implements Uploader {
  @tracked accessor isUploading = true;
  @tracked accessor fileAttachment: RecordOf<'file-attachment'> | undefined;
  @tracked accessor errors: readonly ErrorObject[] = [];

  constructor(
    readonly key: number,
    readonly file: File,
    /** The saved record that the file is for. Undefined until that record is saved. */
    public owner: BaseModel | undefined,
  ) {}
}

/** Uploads go on after the user has left the page, so no view owns them. */
class BackgroundUploads extends Service {
  readonly task = task(this, (flow: () => Flow<boolean>) => flow());

  constructor(app: App) {
    super(app);
    this.use(UnsavedWork).add(() => this.task.isRunning);
  }
}

interface UploadsOptions {
  /** A saved record that each file joins as soon as it has arrived. Without one, call `attachTo` after saving. */
  attachedTo?: BaseModel;
  onAttached?: () => void;
  /** Replaces the usual notice that the files were added to `attachedTo`. */
  attachedMessage?: string;
  /** Replaces the usual notice that a file has failed. `owner` is the saved record that the file was meant for. */
  announceFailure?: (upload: Upload, owner: BaseModel | undefined) => void;
}

/** The picked files that do not belong to a record yet. Each starts to upload at once. */
export class Uploads extends ViewState<UploadsOptions> {
  @tracked accessor list: readonly Upload[] = [];

  private count = 0;
  private readonly background = this.use(BackgroundUploads).task;

  override setUp(): void {
    this.onDestroy(this.use(UnsavedWork).add(() => this.list.length > 0));
  }

  readonly add = (files: readonly File[]): void => this.uploadFor(this.props.attachedTo, files);

  /** Takes the file off the list. It stays on the server, where no record refers to it. */
  remove(upload: Upload): void {
    this.list = this.list.filter((each) => each !== upload);
  }

  /**
   * Uploads a failed file again. If its record was saved meanwhile, the file joins that record, and not the next one of the
   * form. A file that has arrived, and was only not attached, is not uploaded twice.
   */
  retry(upload: Upload): void {
    const { owner, file, fileAttachment } = upload;

    if (owner && fileAttachment) {
      upload.errors = [];
      this.background.start(() => this.attachAndNotify([upload], owner));
    } else {
      this.remove(upload);
      this.uploadFor(owner, [file]);
    }
  }

  /**
   * Adds the files to this record, once all have been uploaded. Failed uploads start again. Returns false if a file has failed:
   * it stays in the list, and a notice names it.
   */
  attachTo(owner: BaseModel): Run<boolean> {
    return this.background.performUnlinked(() => this.attachAll(owner));
  }

  /** Attaches the files once a running save has ended, also if the user has left the form by then. */
  attachOnceSaved(saving: Run<BaseModel>): Run<boolean> {
    return this.background.performUnlinked(() => this.attachAfter(saving));
  }

  private uploadFor(owner: BaseModel | undefined, files: readonly File[]): void {
    const added = files.map((file) => new Upload(++this.count, file, owner));
    this.list = [...this.list, ...added];

    for (const upload of added) this.background.start(() => this.send(upload));
    if (owner) this.background.start(() => this.attachAndNotify(added, owner));
  }

  private uploadAgain(upload: Upload): void {
    upload.errors = [];
    upload.isUploading = true;
    this.background.start(() => this.send(upload));
  }

  private *send(upload: Upload): Flow<boolean> {
    try {
      upload.fileAttachment = yield* this.use(FileUploader).upload(upload.file);
    } catch (failure) {
      upload.errors = errorObjectsOf(failure);
      if (this.isDestroyed) this.announceFailure(upload);
    } finally {
      upload.isUploading = false;
    }

    this.logForSupport(upload);
    return upload.errors.length === 0;
  }

  /** Reports each upload if support has turned on detailed logging for the user, to investigate a problem. */
  private logForSupport({ file: { type, size }, errors, fileAttachment }: Upload): void {
    const { user } = this.use(SessionUser);
    if (!user?.isVerboseLoggingEnabled) return;

    const result = errors.length > 0 ? 'could not upload a file' : 'uploaded a file';
    this.use(ErrorReports).info(`${user.id} ${result}`, { type, size, errors, id: fileAttachment?.id });
  }

  private *attachAfter(saving: Run<BaseModel>): Flow<boolean> {
    const owner = yield* saving;

    return yield* this.attachAll(owner);
  }

  private *attachAll(owner: BaseModel): Flow<boolean> {
    const uploads = this.list.filter((upload) => (upload.owner ??= owner) === owner);
    for (const upload of uploads) if (!upload.isUploading && !upload.fileAttachment) this.uploadAgain(upload);

    const isComplete = yield* this.attach(uploads, owner);

    // Usually, the form closes after its save, and its list of failed files with it. So a notice names them.
    if (!this.isDestroyed)
      for (const upload of uploads) if (this.list.includes(upload)) this.announceFailure(upload);

    return isComplete;
  }

  private announceFailure(upload: Upload): void {
    if (this.props.announceFailure) this.props.announceFailure(upload, upload.owner);
    else {
      const missingStep = upload.fileAttachment ? 'attached' : 'uploaded';
      this.use(FlashMessages).error(`${upload.file.name} could not be ${missingStep}.`);
    }
  }

  private *attachAndNotify(uploads: readonly Upload[], owner: BaseModel): Flow<boolean> {
    if (!(yield* this.attach(uploads, owner))) return false;

    this.use(FlashMessages).success(this.props.attachedMessage ?? 'Attachment uploaded');
    if (!this.isDestroyed) this.props.onAttached?.();
    return true;
  }

  private *attach(picked: readonly Upload[], owner: BaseModel): Flow<boolean> {
    yield* waitUntil(() => picked.every((upload) => !upload.isUploading || !this.list.includes(upload)));

    const uploads = picked.filter((upload) => this.list.includes(upload));
    if (uploads.length === 0) return picked.length === 0;

    const isComplete = yield* this.use(AsyncFileUploadService).setAttachedTo(uploads, owner);

    for (const upload of uploads) {
      if (upload.fileAttachment?.attachedToId) this.remove(upload);
      else if (upload.fileAttachment) {
        // The notice of the failed save has the reason. Mostly it is a lost connection, so another try may succeed.
        upload.errors = noResponse('It could not be attached.').errors;
        if (this.isDestroyed) this.announceFailure(upload);
      }
    }

    return isComplete;
  }
}

export function useUploads(options: UploadsOptions = {}): Uploads {
  return useViewState(Uploads, options);
}
