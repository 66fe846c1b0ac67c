import { Masking } from '@data/masking/masking';
import { LocalSettings } from '@platform/storage/local-settings';
import { removeAttachment } from '@spare/records/attachments/remove-attachment';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test.each([
  ['Ticket.JPG', 'JPG', 'Ticket', true],
  ['scan.PDF', 'PDF', 'scan', false],
  ['plans.tar.gz', 'gz', 'plans.tar', false],
  ['README', 'README', 'README', false],
  ['pdf', 'pdf', 'pdf', false],
  ['', undefined, undefined, false],
])('the file name "%s"', async (fileName, fileExtension, fileNameWithoutExtension, isImage) => {
  const { store } = await startServices();
  expect(store.create('file-attachment', { fileName })).toMatchObject({
    fileExtension,
    fileNameWithoutExtension,
    isImage,
    isPdf: fileName === 'scan.PDF',
  });
});

test('an image is waited for, and its key cannot add to the query', async () => {
  const { store } = await startServices({ configuration: { fileRedirectUrl: 'https://files.test' } });
  const file = { fileName: 'a.png', objectKey: 'a&wait=true' };
  const address = 'https://files.test/prod/redirect-file-attachments?key=a%26wait%3Dtrue';

  const image = store.create('file-attachment', file);
  expect([image.bestUrl, image.bestUrlWithoutWaiting]).toEqual([`${address}&wait=true`, address]);
  expect(store.create('active-driver-day.file-attachment', file).bestUrl).toBe(image.bestUrl);
});

test('with private information hidden, any file opens as the same fake image each time', async () => {
  const { app, store } = await startServices();
  app.use(LocalSettings).setSetting(null, 'isHidingPrivateInformation', true);
  await app.use(Masking).prepare();

  const [first, second] = [1, 2].map(
    () => store.create('file-attachment', { fileName: 'a.pdf', objectKey: 'secret' }).bestUrl,
  );
  expect(first).toMatch(/^https:(?!.*secret)/);
  expect(second).toBe(first);
});

test('a file can leave its record and its link without being deleted', async () => {
  const { store, demo } = await startServices();
  const rows = ['a.jpg', 'b.jpg'].map((name) => demo.db.add('file-attachments', { 'file-name': name }));
  const files = await Promise.all(rows.map(({ id }) => store.find('file-attachment', id)));
  const [removed, kept] = files;
  const comment = store.create('comment', { fileAttachments: files });
  const links = [null, ...files].map((fileAttachment) => ({ fileAttachment }));

  const others = removed && removeAttachment(comment, links, removed);

  expect(comment.fileAttachments).toEqual([kept]);
  expect(others).toEqual([links[0], links[2]]);
  expect(removed?.isDeleted).toBe(false);
});
