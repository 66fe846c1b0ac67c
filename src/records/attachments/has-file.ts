import { belongsTo, dateTime, string } from '@core/store/fields';
import { Masking } from '@data/masking/masking';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';
import { getBestUrl } from './best-url';
import { getFileExtension, isImageFile, withoutFileExtension } from './file-names';

/** File attachments, with the address of their file. The file itself lies in an object store, under `objectKey`. */
export class HasFile extends record(
  'has-file',
  {
    fileName: string,
    objectKey: string,
    signedUrl: string({ readOnly: true }),
    signedUrlOptimized: string({ readOnly: true }),
    createdAt: dateTime({ readOnly: true }),
    createdBy: belongsTo('user', { readOnly: true }),
  },
  { abstract: true },
) {
  get bestUrl(): string | undefined {
    return this.use(Masking).shown('image', getBestUrl(this.app, this.objectKey, this.isImage));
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
}
