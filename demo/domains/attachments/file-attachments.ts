import { createHash } from 'node:crypto';
import type { Row } from '@demo/database/row';
import { endpoint } from '@demo/engine/endpoint';
import { badRequest, invalid, notFound } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { lookUp } from '@lib/values/objects';
import { getFileExtension } from '@records/attachments/file-names';

const DOWNLOAD_PATH = '/prod/redirect-file-attachments';

/** The kinds of file that are accepted. None of them runs a script in a browser. */
const CONTENT_TYPES = {
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  gif: 'image/gif',
  bmp: 'image/bmp',
  heic: 'image/heic',
  pdf: 'application/pdf',
  txt: 'text/plain',
  csv: 'text/csv',
  doc: 'application/octet-stream',
  docx: 'application/octet-stream',
  xls: 'application/octet-stream',
  xlsx: 'application/octet-stream',
};

/** Stands in for the bytes of a seeded file. */
const BLANK_PICTURE =
  '<svg xmlns="http://www.w3.org/2000/svg" width="400" height="300"><path d="M0 0h400v300H0z" fill="#dfe3e8"/><path d="M90 220l70-100 50 65 35-40 65 75z" fill="#aab2bd"/></svg>';

const contentTypeOf = (fileName: string) =>
  lookUp(CONTENT_TYPES, getFileExtension(fileName)?.toLowerCase() ?? '');

const addressOf = (file: Row) => `${DOWNLOAD_PATH}?key=${encodeURIComponent(file.text('object-key'))}`;

export const fileAttachments = resource('file-attachments', {
  required: ['file-name'],
  computed: { 'signed-url': addressOf, 'signed-url-optimized': addressOf },
  filters: {
    // "42|JobProductionPlan": unlike in other references, the id comes first.
    'by-attached-to': (file, { text }) => {
      const owner = file.one('attached-to');
      const [id, type] = text.split('|');

      return owner !== undefined && owner.id === id && owner.reference === `${type}|${id}`;
    },
  },
  topMeta: () => ({ 'allowed-file-extensions': Object.keys(CONTENT_TYPES) }),
});

export const upload = endpoint('POST', '/v1/file-attachments/upload', ({ body, db, user, respondWith }) => {
  const { 'file-name': fileName, content } = (body ?? {}) as Record<string, unknown>;
  if (typeof fileName !== 'string' || typeof content !== 'string')
    throw badRequest('A file needs a name and its content.');
  if (!contentTypeOf(fileName)) throw invalid('This file type is not allowed.');

  const file = db.add('file-attachments', { 'file-name': fileName, 'created-by': user, _content: content });
  file.set({ 'object-key': createHash('sha256').update(`${file.id} ${content}`).digest('hex') });

  return respondWith(file);
});

// An image element cannot send a token, so the key in the address is the permission.
export const download = endpoint(
  'GET',
  DOWNLOAD_PATH,
  ({ db, url }) => {
    const [file] = db.where('file-attachments', { 'object-key': url.searchParams.get('key') ?? '' });
    if (!file) throw notFound('There is no such file.');

    const content = file.get('_content');
    if (typeof content !== 'string')
      return new Response(BLANK_PICTURE, { headers: { 'content-type': 'image/svg+xml' } });

    return new Response(Buffer.from(content, 'base64'), {
      headers: {
        'content-type': contentTypeOf(file.text('file-name')) ?? 'application/octet-stream',
        'content-disposition': `inline; filename*=UTF-8''${encodeURIComponent(file.text('file-name'))}`,
        'x-content-type-options': 'nosniff',
      },
    });
  },
  { isPublic: true },
);
