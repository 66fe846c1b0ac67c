import { lazy } from '@core/reactive/lazy';
import { belongsTo, meta } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { isPdfFile } from './file-names';

/** A file on a record. */
export class FileAttachment extends record(
  'file-attachment',
  {
    attachedTo: belongsTo('attachable', { polymorphic: true, inverse: 'fileAttachments' }),
    meta: meta<{ textraction_data: Record<string, unknown> }>(),
  },
  { is: ['has-file', 'textractable'] },
) {
  /** What text recognition found in the file. */
  get textractionData() {
    return this.meta.textraction_data;
  }

  get bestUrlWithoutWaiting(): string | undefined {
    return this.bestUrl?.replace('&wait=true', '');
  }

  get isPdf(): boolean {
    return isPdfFile(this.fileName);
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({ fileName: validates.presence() }));
  }
}
