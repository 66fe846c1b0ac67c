// One user edits a book in its full record and in its light copy. The server takes the requests in order, and its responses arrive in any
// order.
import { settled } from '@testing/platform-app';
import { PROPERTY_RUNS } from '@testing/property-runs';
import { scriptedStore } from '@testing/scripted-store';
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { saveValues } from '../persistence/save-values';
import type { OutgoingResource, WireReference } from '../server/document';

const AUTHOR_IDS = ['4', '5'] as const;
const BOOKS = ['book', 'shelf.list.book'] as const;
const AUTHORS = ['author', 'shelf.list.author'] as const;

const steps = fc.array(
  fc.record({
    action: fc.constantFrom('save title', 'save author', 'read', 'deliver'),
    type: fc.constantFrom(...BOOKS),
    authorId: fc.constantFrom(...AUTHOR_IDS),
    read: fc.constantFrom(...BOOKS, ...AUTHORS),
    pick: fc.nat(3),
  }),
  { maxLength: 12, size: 'max' },
);

test('once all responses are there, every copy shows what the server has', async () => {
  const property = fc.asyncProperty(steps, fc.subarray([...BOOKS], { minLength: 1 }), async (taken, held) => {
    const { store, requests } = scriptedStore();
    const responses: (() => Promise<void>)[] = [];
    let [title, authorId] = ['0', '4'];

    const book = () => ({
      type: 'books',
      id: '1',
      attributes: { title },
      relationships: { author: { data: { type: 'authors', id: authorId } } },
    });
    const authors = () =>
      AUTHOR_IDS.map((id) => {
        const books = { data: id === authorId ? [{ type: 'books', id: '1' }] : [] };
        return { type: 'authors', id, relationships: { books } };
      });

    async function serve() {
      await settled();
      for (const request of requests.splice(0)) {
        const sent = (request.body as { data: OutgoingResource } | undefined)?.data;
        if (sent?.attributes?.title) title = sent.attributes.title as string;
        if (sent?.relationships?.author) authorId = (sent.relationships.author.data as WireReference).id;

        const data = request.line.includes('/authors') ? authors() : sent ? book() : [book()];
        responses.push(() => request.respond({ data }));
      }
    }

    for (const type of held) store.push({ data: book() }, type);
    for (const type of AUTHORS) store.push({ data: authors() }, type);

    for (const [index, { action, type, read, pick, authorId: chosenId }] of taken.entries()) {
      const record = store.peek(type, '1');
      const values = action === 'save title' ? { title: String(index) } : { authorId: chosenId };

      if (action === 'read') store.query(read).markAsHandled();
      else if (action === 'deliver') await responses.splice(pick, 1)[0]?.();
      else if (record) saveValues(record, values).markAsHandled();
      await serve();
    }
    while (responses.length > 0) {
      await responses.pop()?.();
      await serve();
    }

    const shown = BOOKS.flatMap((type) => store.peek(type, '1') ?? []);
    for (const copy of shown) expect(copy).toMatchObject({ title, authorId, isSaving: false });
    for (const type of AUTHORS)
      for (const id of AUTHOR_IDS)
        expect(store.peek(type, id)?.idsOf('books')).toEqual(id === authorId ? ['1'] : []);
  });

  // The sequences are short, and a fault shows only in about one of a hundred.
  await fc.assert(property, { ...PROPERTY_RUNS, numRuns: 8 * PROPERTY_RUNS.numRuns });
}, 600_000);
