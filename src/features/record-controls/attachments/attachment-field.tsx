import { EntriesContext } from '@ui/inputs/entries';
import { use } from 'react';
import { FileDropArea } from './file-drop-area';
import { FileUpload } from './file-upload';
import { UploadList } from './upload-list';
import type { Uploads } from './uploads';

interface Props {
  uploads: Uploads;
  label?: string;
}

/** Adds files to a form. After the form has saved its record, call `yield* uploads.attachTo(record)`. */
export function AttachmentField({ uploads, label = 'Attach Files' }: Props) {
  use(EntriesContext)?.alsoEdits(uploads);

  return (
    <FileDropArea onFiles={uploads.add} className="grid grid-cols-1 gap-2">
      <UploadList uploads={uploads} isInset />
      <FileUpload onFiles={uploads.add}>{label}</FileUpload>
    </FileDropArea>
  );
}
