import type { Book } from '@testing/sample-records';
import { scriptedStore } from '@testing/scripted-store';
import { autorun } from 'mobx';
import { expect, expectTypeOf, test } from 'vitest';
import { draftOf } from './draft';

class BookForm extends draftOf('book', ['title', 'status', 'isLent', 'printedAt', 'authorId'], {
  from: ({ book }: { book?: Book }) => book,
  defaults: () => ({ status: 'printed' }),
}) {}

const PRINTED_AT = '2025-03-01T12:00:00.000Z';

function editing() {
  const { app, store } = scriptedStore();
  const receive = (attributes: Record<string, unknown>) =>
    store.push({ data: { type: 'books', id: '1', attributes } }, 'book');

  const [book] = receive({ title: 'Asphalt', status: 'draft', 'printed-at': PRINTED_AT });
  if (!book) throw new Error('The book was not taken in');

  return { app, store, book, receive, form: new BookForm(app, { book }) };
}

test('typing reaches observers of the draft, and not the record', () => {
  const { book, form } = editing();
  const shown: unknown[] = [];
  const stop = autorun(() => void shown.push(form.title));

  form.title = 'Gravel';
  form.isLent = true;
  stop();

  expect(shown).toEqual(['Asphalt', 'Gravel']);
  expect(book.hasDirtyAttributes).toBe(false);
});

test('a saved record gets only what was edited, whatever has happened to its other fields', () => {
  const { book, form, receive } = editing();

  form.title = 'Gravel';
  form.printedAt = new Date(PRINTED_AT);
  form.authorId = undefined;
  receive({ status: 'printed', 'printed-at': null });

  expect(form.changesTo(book)).toStrictEqual({ title: 'Gravel' });
});

test('going back to the first value is no change', () => {
  const { book, form } = editing();

  form.title = 'Gravel';
  form.title = 'Asphalt';
  expect(form.changesTo(book)).toStrictEqual({});
});

test('what is put back after a try that may have been saved is a change', () => {
  const { book, form } = editing();

  form.title = 'Gravel';
  expect(form.changesTo(book)).toStrictEqual({ title: 'Gravel' });
  form.title = 'Asphalt';
  expect(form.changesTo(book)).toStrictEqual({ title: 'Asphalt' });
});

test("what was saved is not written back over a colleague's next change, which a form that stays open shows", () => {
  const { book, form, receive } = editing();

  form.title = 'Gravel';
  form.changesTo(book);
  form.isLent = true;
  receive({ title: 'Gravel', status: 'printed' });
  form.settle();
  expect(form).toMatchObject({ title: 'Gravel', status: 'printed', isLent: true });

  receive({ title: 'Tar' });
  expect(form.changesTo(book)).toStrictEqual({ isLent: true });
});

test('a new record gets every field, from the record that is copied or else from the defaults', () => {
  const { app, store, form } = editing();

  expect(form.changesTo(store.create('book'))).toMatchObject({ title: 'Asphalt', status: 'draft' });
  expect(new BookForm(app, {}).changesTo(store.create('book'))).toEqual({ status: 'printed' });
});

test('the fields are checked against the record', () => {
  expectTypeOf<BookForm['status']>().toEqualTypeOf<'draft' | 'printed' | null>();
  expectTypeOf<BookForm['isLent']>().toEqualTypeOf<boolean | undefined>();
  expectTypeOf<BookForm>().not.toHaveProperty('pageCount');

  const from = () => null;
  // @ts-expect-error -- a misspelt field
  draftOf('book', ['titel'], { from });
  // @ts-expect-error -- a getter cannot be saved
  draftOf('book', ['label'], { from });
  // @ts-expect-error -- a default for no field of the draft
  draftOf('book', ['title'], { from, defaults: () => ({ title: 'Tar', pageCount: 1 }) });
  // @ts-expect-error -- a default of the wrong type
  draftOf('book', ['title'], { from, defaults: () => ({ title: 1 }) });
});

test("a getter or setter under a field's name is an error, since the field would hide it", () => {
  class Clashing extends BookForm {}
  Object.defineProperty(Clashing.prototype, 'title', { get: () => 'Mine' });

  expect(() => new Clashing(scriptedStore().app, {})).toThrow('"title"');
});
