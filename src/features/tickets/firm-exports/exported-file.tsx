import { useService } from '@core/services/use-service';
import { fromPromise } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { Page } from '@platform/page/page';
import type { TicketFileExport } from '@records/ticket-exports/ticket-file-export';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

interface Props {
  file: TicketFileExport & { readonly downloadFilename: string };
  onStartOver: () => void;
  /** Shows in place of the download until the server has written the file. */
  pending?: ReactNode;
}

/** Shows the file that the export form has created, with a button that returns to the form. */
export const ExportedFile = observer(function ExportedFile({ file, onStartOver, pending }: Props) {
  const page = useService(Page);

  const downloadTask = useTask(function* () {
    const content = new Blob([file.csv ?? ''], { type: 'text/plain;charset=utf-8' });
    yield* fromPromise(() => page.download(content, file.downloadFilename));
  });

  return (
    <Card title={file.downloadFilename}>
      <CardBody className="grid grid-cols-1 gap-4">
        {pending}
        <div className="flex flex-wrap gap-2">
          {!pending && (
            <Btn variant="primary" icon="file-download" onClick={downloadTask.start}>
              Download
            </Btn>
          )}
          <Btn onClick={onStartOver}>New Export</Btn>
        </div>
      </CardBody>
    </Card>
  );
});
