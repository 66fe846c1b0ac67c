import { assign } from '@core/reactive/assign';
import type { Book, ShelfBook } from '@testing/sample-records';
import { expectTypeOf, test } from 'vitest';
import type { Store } from '../store/store';

// The type check tests this: it fails if one of the marked lines compiles.
test('misspelt names do not compile', () => {
  expectTypeOf(function* (store: Store, book: Book, copy: ShelfBook) {
    // @ts-expect-error -- no such parameter
    yield* store.query('book', { fitler: { q: 'tar' }, sort: 'title' });
    // @ts-expect-error -- no such parameter
    yield* book.save({ inculde: 'author' });

    // @ts-expect-error -- no such relationship
    book.idsOf('gneres');
    // @ts-expect-error -- the light copy has not picked it
    copy.idsOf('editor');
    // @ts-expect-error -- a to-one takes no list
    book.setIdsOf('author', ['1', '2']);
    // @ts-expect-error -- a to-many points at no single record
    book.pointAt('genres', copy);
    // @ts-expect-error -- an attribute cannot be loaded
    yield* book.load('title');
    // @ts-expect-error -- nor can a getter
    yield* book.reloadRelationship('label');

    // @ts-expect-error -- no such field
    book.rollbackField('titel');
    // @ts-expect-error -- the field is `author`
    book.rollbackField('authorId');
    // @ts-expect-error -- no such field
    book.hasReceived('gneres');

    // @ts-expect-error -- the store sees only assignments
    if (book.sales) book.sales.total = 3;
    // @ts-expect-error -- a getter cannot be written
    store.create('book', { label: 'Tar' });
    // @ts-expect-error -- a getter cannot be written
    assign(book, { label: 'Tar' });
    // @ts-expect-error -- no such field
    assign(book, { title: 'Tar', pageCuont: 3 });
    // @ts-expect-error -- a value of the wrong type
    assign(book, { pageCount: '3' });
  }).toBeFunction();
});
