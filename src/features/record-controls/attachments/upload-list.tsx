import { errorSentence } from '@lib/labels/error-sentence';
import { Btn } from '@ui/buttons/btn';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { ProgressBar } from '@ui/loading/progress-bar';
import { useTimeout } from '@ui/motion/use-timeout';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { Upload, Uploads } from './uploads';

/** How long a finished upload shows a full bar, so that the user sees that the file has arrived. */
const FULL_BAR_MS = 1500;

/** Lists the files that are uploading, that wait for their record to be saved, or that have failed. */
export const UploadList = observer(function UploadList({
  uploads,
  isInset,
}: {
  uploads: Uploads;
  isInset?: boolean;
}) {
  if (uploads.list.length === 0) return null;

  return (
    <List aria-label="Uploads" size="xs" isInset={isInset}>
      {uploads.list.map((upload) => (
        <UploadRow key={upload.key} {...{ upload, uploads }} />
      ))}
    </List>
  );
});

const UploadRow = observer(function UploadRow({ upload, uploads }: { upload: Upload; uploads: Uploads }) {
  const { name } = upload.file;
  const hasFailed = upload.errors.length > 0;
  const hasArrived = !!upload.fileAttachment && !hasFailed;
  const [isBarOver, setIsBarOver] = useState(false);
  useTimeout(() => setIsBarOver(true), hasArrived ? FULL_BAR_MS : null);

  return (
    <ListItem
      icon="file"
      title={name}
      actions={
        <>
          {hasFailed && <Btn onClick={() => uploads.retry(upload)}>Try again</Btn>}
          <Btn
            variant="ghost"
            icon="times"
            aria-label={`Remove ${name}`}
            onClick={() => uploads.remove(upload)}
          />
        </>
      }
    >
      {upload.isUploading && <ProgressBar label={`Uploading ${name}`} isLabelHidden value={null} />}
      {hasArrived && !isBarOver && (
        <ProgressBar label={`Uploaded ${name}`} isLabelHidden value={100} tone="green" />
      )}
      {hasFailed && (
        <p role="alert" className="text-xs text-danger-ink">
          {upload.errors.map(({ detail }) => errorSentence(detail)).join(' ')}
        </p>
      )}
    </ListItem>
  );
});
