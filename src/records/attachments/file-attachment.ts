import { lazy } from '@core/reactive/lazy';
import { belongsTo, dateTime, meta, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { Masking } from '@data/masking/masking';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';
import { getBestUrl } from './best-url';
import { getFileExtension, isImageFile, isPdfFile, withoutFileExtension } from './file-names';

/** A file on a record. The file itself lies in an object store, under `objectKey`. */
export class FileAttachment extends record(
  'file-attachment',
  {
    fileName: string,
    objectKey: string,
    signedUrl: string({ readOnly: true }),
    signedUrlOptimized: string({ readOnly: true }),
    createdAt: dateTime({ readOnly: true }),
    createdBy: belongsTo('user', { readOnly: true }),
    attachedTo: belongsTo('attachable', { polymorphic: true, inverse: 'fileAttachments' }),
    meta: meta<{ textraction_data: Record<string, unknown> }>(),
  },
  { is: ['textractable'] },
) {
  /** What text recognition found in the file. */
  get textractionData() {
    return this.meta.textraction_data;
  }

  get bestUrl(): string | undefined {
    return this.use(Masking).shown('image', getBestUrl(this.app, this.objectKey, this.isImage));
  }

  get bestUrlWithoutWaiting(): string | undefined {
    return this.bestUrl?.replace('&wait=true', '');
  }

  /** The address of the smaller copy of an image, or of the file itself if there is none. */
  get optimizedUrl(): Maybe<string> {
    return this.use(Masking).shown('image', this.signedUrlOptimized || this.signedUrl);
  }

  get fileExtension(): string | undefined {
    return getFileExtension(this.fileName);
  }

  get fileNameWithoutExtension(): string | undefined {
    return withoutFileExtension(this.fileName);
  }

  get isImage(): boolean {
    return isImageFile(this.fileName);
  }

  get isPdf(): boolean {
    return isPdfFile(this.fileName);
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({ fileName: validates.presence() }));
  }
}
