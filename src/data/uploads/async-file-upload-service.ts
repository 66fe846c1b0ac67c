import type { ErrorObject } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import type { Meta } from '@core/store/resource-data';
import { type Flow, type Run, unlinked } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { waitUntil } from '@core/tasks/waits';
import { LoadedOnce } from '../loading/loaded-once';
import { Fetch } from '../persistence/fetch';
import { trySave } from '../persistence/try-save';
import type { BaseModel } from '../records/base-model';

type Attachment = BaseModel & { attachedToId: string | null; attachedToModelName: string | null };

export interface Uploader {
  readonly isUploading: boolean;
  /** Undefined during the upload and after a failed one. */
  readonly fileAttachment: Attachment | undefined;
}

/**
 * Attaches uploaded files to their record. Files are uploaded as soon as the user picks them, often before the record was saved.
 */
export class AsyncFileUploadService extends Service {
  private readonly metadata = new LoadedOnce(this, () => this.fetchMetadata());

  /**
   * Waits for the uploads, and attaches the files to a saved record. If all are attached, it calls `onAttached` and returns true.
   * Errors are flashed.
   */
  setAttachedTo(uploaders: readonly Uploader[], owner: BaseModel, onAttached?: () => void): Run<boolean> {
    return unlinked(() => spawn(this, () => this.attach(uploaders, owner, onAttached)));
  }

  /** Null until the list has loaded, and if the server does not limit the types. */
  get allowedFileExtensions(): string[] | null {
    const list = this.metadata.value?.['allowed-file-extensions'];

    return Array.isArray(list) ? list.filter((item) => typeof item === 'string') : null;
  }

  private *attach(uploaders: readonly Uploader[], owner: BaseModel, onAttached?: () => void): Flow<boolean> {
    yield* waitUntil(() => uploaders.every(({ isUploading }) => !isUploading));

    const uploaded = uploaders.flatMap(({ fileAttachment }) => fileAttachment ?? []);
    const values = { attachedToModelName: owner.recordSchema.resource, attachedToId: owner.id };
    const isAttached = (file: Attachment) =>
      file.attachedToId === values.attachedToId && file.attachedToModelName === values.attachedToModelName;

    const models = uploaded.filter((file) => !isAttached(file));
    const isSaved = yield* trySave(models, values);

    const isComplete = isSaved && uploaded.length === uploaders.length;
    if (isComplete) onAttached?.();

    return isComplete;
  }

  private *fetchMetadata(): Flow<Meta | undefined> {
    return yield* this.use(Fetch).topMeta('file-attachment');
  }
}

/** Whether the server refused the file because of its type. Its text can then be shown unchanged. */
export function isInvalidFileExtensionError(errors: readonly ErrorObject[]): boolean {
  return errors.some(({ detail }) => /\b(extension|file type)s?\b/i.test(detail));
}
