// A small library's worth of record types, so that the store's tests do not lean on the real ones.
import { belongsTo, boolean, dateTime, hasMany, json, list, meta, number, string } from '@core/store/fields';
import type { ResourceData } from '@core/store/resource-data';
import type { LoadContext } from '@data/codec/load-hooks';
import { lightCopy, record } from '@data/records/record';
import type { OutgoingResource } from '@data/server/document';

declare module '@core/store/record-types' {
  interface RecordTypes {
    notable: Notable;
    'margin-note': MarginNote;
    author: Author;
    'author-lite': AuthorLite;
    biography: Biography;
    book: Book;
    novel: Novel;
    almanac: Almanac;
    genre: Genre;
    'sales-forecast': SalesForecast;
    'shelf.list.book': ShelfBook;
    'shelf.list.author': ShelfAuthor;
    'shelf.list.margin-note': ShelfMarginNote;
  }
}

export class Notable extends record(
  'notable',
  { marginNotes: hasMany('margin-note', { inverse: 'subject' }) },
  { abstract: true },
) {
  get noteCount() {
    return this.marginNotes.length;
  }
}

export class MarginNote extends record('margin-note', {
  body: string({ default: '' }),
  subject: belongsTo('notable', { polymorphic: true, inverse: 'marginNotes' }),
  driverDay: belongsTo('author'),
}) {}

export class Author extends record(
  'author',
  {
    name: string,
    books: hasMany('book', { inverse: 'author' }),
    biography: belongsTo('biography', { inverse: 'author' }),
    meta: meta<{ can_delete: boolean }>(),
  },
  { is: ['notable'] },
) {
  get canDelete() {
    return this.meta.can_delete ?? false;
  }

  get titles() {
    return this.books.map((book) => book.label);
  }

  static override afterLoad(resource: ResourceData, { add }: LoadContext) {
    add({ ...resource, type: 'author-lite' });
  }
}

export class AuthorLite extends record('author-lite', { name: string }, { resource: 'author' }) {}

export class Biography extends record('biography', {
  author: belongsTo('author', { inverse: 'biography' }),
}) {}

export class Book extends record(
  'book',
  {
    title: string,
    status: string<'draft' | 'printed'>({ default: 'draft' }),
    pageCount: number,
    printedAt: dateTime,
    isLent: boolean({ default: false, alias: 'isOut' }),
    keywords: list<string>(),
    sales: json<{ total: number }>({ readOnly: true }),
    isOpen: boolean({ clientOnly: true, default: false }),
    author: belongsTo('author', { inverse: 'books', alias: 'writer' }),
    editor: belongsTo('author', { sync: true }),
    prequel: belongsTo('book', { sentAs: 'books' }),
    genres: hasMany('genre', { inverse: 'books' }),
  },
  {
    is: ['notable'],
    keepsFirstType: true,
    knownBy: { author: 'author' },
  },
) {
  get label() {
    return `${this.title} by ${this.author?.name}`;
  }
}

export class Novel extends record('novel', { hero: string({ key: 'protagonist' }) }, { extends: Book }) {}

export class Almanac extends record('almanac', {}, { extends: Book }) {
  override beforeSave({ attributes }: OutgoingResource) {
    attributes['is-oversized'] = (this.pageCount ?? 0) > 500;
  }
}

export class Genre extends record('genre', { name: string, books: hasMany('book', { inverse: 'genres' }) }) {}

export class SalesForecast extends record('sales-forecast', { total: number }, { isInquiry: true }) {}

export class ShelfBook extends lightCopy('shelf.list', 'book', ['title', 'author', 'genres'], {
  shelfMark: string,
}) {
  get byline() {
    return this.author?.initial;
  }
}

export class ShelfAuthor extends lightCopy('shelf.list', 'author', ['name', 'books']) {
  get initial() {
    return this.name?.[0];
  }
}

export class ShelfMarginNote extends lightCopy(
  'shelf.list',
  'margin-note',
  ['body', 'driverDay'],
  { subject: belongsTo(['book', 'author']) },
  { ignoreFields: ['body'] },
) {}
