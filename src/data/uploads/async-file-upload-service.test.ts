import { belongsTo } from '@core/store/fields';
import { settled } from '@testing/platform-app';
import * as sampleRecords from '@testing/sample-records';
import { scriptedStore } from '@testing/scripted-store';
import { observable } from 'mobx';
import { expect, test, vi } from 'vitest';
import { record } from '../records/record';
import { AsyncFileUploadService } from './async-file-upload-service';

class Scan extends record('scan', { attachedTo: belongsTo('notable', { polymorphic: true }) }) {}

test.each([
  [200, true],
  [422, false],
])('files are attached when their uploads have ended (status %i)', async (status, isAttached) => {
  const { app, store, requests, nextRequest } = scriptedStore([...Object.values(sampleRecords), Scan]);
  const [fileAttachment, owner] = store.push({
    data: [
      { type: 'scans', id: '5' },
      { type: 'authors', id: '1' },
    ],
  });
  if (!owner || !(fileAttachment instanceof Scan)) throw new Error('The records were not stored');

  const uploader = observable({ isUploading: true, fileAttachment }, {}, { deep: false });
  const onAttached = vi.fn<() => void>();

  const attaching = app.use(AsyncFileUploadService).setAttachedTo([uploader], owner, onAttached);
  await settled();
  expect(requests).toEqual([]);

  uploader.isUploading = false;
  const request = await nextRequest();
  await request.respond('', status);

  expect(request.body).toMatchObject({
    data: { relationships: { 'attached-to': { data: { type: 'authors', id: '1' } } } },
  });
  expect([await attaching, onAttached.mock.calls.length > 0]).toEqual([isAttached, isAttached]);
  expect(fileAttachment.getValue('attachedTo') === owner).toBe(isAttached);
});
