import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { unreadableResponse } from '../server/read-response';
import { resourcePath, Server } from '../server/server';
import { Store } from '../store/store';
import { readAsBase64 } from './read-as-base64';

const MAX_CONCURRENT_UPLOADS = 3;

/** A photo from a job site can take minutes. */
const UPLOAD_TIME_LIMIT_MS = 10 * 60_000;

/** Sends a file to the server, which creates an attachment. The attachment does not belong to a record yet. */
export class FileUploader extends Service {
  private readonly queue = task(
    this,
    { policy: 'enqueue', maxConcurrency: MAX_CONCURRENT_UPLOADS },
    (file: File) => this.send(file),
  );

  upload(file: File): Run<RecordOf<'file-attachment'>> {
    return this.queue.perform(file);
  }

  private *send(file: File): Flow<RecordOf<'file-attachment'>> {
    const content = yield* fromPromise(() => readAsBase64(file));

    const document = yield* fromPromise((signal) =>
      this.use(Server).document({
        method: 'POST',
        path: resourcePath('file-attachments', 'upload'),
        query: { include: 'created-by' },
        body: { 'file-name': file.name, content },
        signal,
        timeLimitMs: UPLOAD_TIME_LIMIT_MS,
      }),
    );

    const store = this.use(Store);
    store.push(document);

    const attachment = store.peek('file-attachment', [document.data].flat()[0]?.id ?? '');
    if (!attachment) throw unreadableResponse();
    return attachment;
  }
}
