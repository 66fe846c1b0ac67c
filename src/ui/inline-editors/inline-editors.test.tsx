import { AppContext } from '@core/services/use-service';
import { FailureReporter } from '@core/tasks/failure-reporter';
import { saveValues } from '@data/persistence/save-values';
import { FlashMessages } from '@platform/flash/flash-messages';
import { act, screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { renderKit } from '@testing/render-kit';
import type { Book } from '@testing/sample-records';
import { type ScriptedRequest, scriptedStore } from '@testing/scripted-store';
import { Form } from '@ui/forms/form';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { NumberInput } from '@ui/inputs/number-input';
import { Switch } from '@ui/inputs/switch';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { MarkdownEditor } from '@ui/markdown-editor/markdown-editor';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { describe, expect, it, vi } from 'vitest';
import { InlineAttributeEditor } from './inline-attribute-editor';
import { InlineEditToggle } from './inline-edit-toggle';
import { InlineEditor } from './inline-editor';
import { useAutosaveField } from './use-autosave-field';

const bookData = (attributes: object, id = '1') => ({
  data: { type: 'books', id, attributes: { ...attributes } },
});

const accept = (request: ScriptedRequest, body?: object) => act(() => request.respond(body));
const refuse = (request: ScriptedRequest) =>
  act(() => request.respond({ errors: [{ status: '422', detail: 'title - is taken' }] }, 422));

const BookSettings = observer(function BookSettings({ book }: { book: Book }) {
  return (
    <>
      <TextInput {...useAutosaveField(book, 'title')} />
      <Switch {...useAutosaveField(book, 'isLent')} />
      <Select {...useAutosaveField(book, 'authorId')} options={[{ value: '7', label: 'Ann' }]} />
    </>
  );
});

const LongTitle = observer(function LongTitle({ book }: { book: Book }) {
  return <TextArea {...useAutosaveField(book, 'title')} />;
});

function setUp(
  view: (book: Book) => ReactNode = (book) => <BookSettings book={book} />,
  { readsBeforeSaves = false } = {},
) {
  const server = scriptedStore(undefined, { readsBeforeSaves });
  const bookWith = (id: string) => {
    server.store.push(bookData({ title: 'Roads' }, id));
    return server.store.peek('book', id) as Book;
  };

  const book = bookWith('1');
  const inApp = (shown: ReactNode) => <AppContext value={server.app}>{shown}</AppContext>;
  const { user, rerender, unmount } = renderKit(inApp(view(book)));
  const nextRequest = () => act(server.nextRequest);

  return {
    ...server,
    nextRequest,
    book,
    bookWith,
    user,
    unmount,
    show: (shown: ReactNode) => rerender(inApp(shown)),
  };
}

describe('an editor that saves at once', () => {
  it('keeps typing to itself through a poll, and replaces what that has brought only knowingly', async () => {
    const { user, book, store, requests, nextRequest } = setUp();

    await user.type(screen.getByLabelText('Title'), ' II');
    act(() => void store.push(bookData({ title: 'Polled' })));
    expect(screen.getByLabelText('Title')).toHaveValue('Roads II');
    expect(book.title).toBe('Polled');

    await user.keyboard('{Enter}{Tab}');
    await screen.findByText(/Somebody else has changed this meanwhile.*“Polled”/);
    expect(requests).toEqual([]);

    await user.click(screen.getByRole('button', { name: 'Try again' }));
    await accept(await nextRequest());
    expect(screen.getByText('Saved')).toBeVisible();
    expect(book.title).toBe('Roads II');
    expect(requests).toEqual([]);
  });

  it('replaces a long text that a colleague has changed meanwhile only once the user knows of that', async () => {
    const { user, book, store, nextRequest } = setUp((shown) => <LongTitle book={shown} />, {
      readsBeforeSaves: true,
    });
    const theirs = bookData({ title: 'Their\ntext' });
    act(() => void store.push(bookData({ title: 'Our\ntext' })));

    await user.type(screen.getByLabelText('Title'), '!');
    act(() => void store.push(theirs));
    await user.tab();
    await accept(await nextRequest(), theirs);
    await screen.findByText(/Somebody else has changed this meanwhile.*“Their text”/);
    expect([book.title, screen.getByLabelText<HTMLTextAreaElement>('Title').value]).toEqual([
      'Their\ntext',
      'Our\ntext!',
    ]);

    await user.click(screen.getByRole('button', { name: 'Try again' }));
    await accept(await nextRequest(), theirs);
    expect((await nextRequest()).body).toMatchObject(bookData({ title: 'Our\ntext!' }));
  });

  it('saves without the field being left when it is given a typing pause', async () => {
    const Title = observer(function Title({ book }: { book: Book }) {
      return <TextInput {...useAutosaveField(book, 'title', { typingPause: 20 })} />;
    });
    const { user, nextRequest } = setUp((book) => <Title book={book} />);

    await user.type(screen.getByLabelText('Title'), '!');
    await screen.findByText('Saving');

    expect((await nextRequest()).body).toMatchObject(bookData({ title: 'Roads!' }));
    expect(screen.getByLabelText('Title')).toHaveFocus();
  });

  it('sends nothing for a value that ends as it began', async () => {
    const { user, requests } = setUp();

    await user.type(screen.getByLabelText('Title'), 'x{Backspace}{Tab}');
    expect(requests).toEqual([]);
  });

  it("keeps a refused value in the field, off the record and out of the next editor's save", async () => {
    const { user, book, nextRequest } = setUp();

    await user.type(screen.getByLabelText('Title'), '!');
    await user.click(screen.getByRole('switch'));
    await refuse(await nextRequest());

    expect(screen.getByLabelText('Title')).toHaveValue('Roads!');
    expect(screen.getByLabelText('Title')).toHaveAccessibleDescription(/Title: is taken/);
    expect(book.title).toBe('Roads');

    const next = await nextRequest();
    expect(next.body).toHaveProperty('data.attributes', { 'is-lent': true });
    await accept(next);

    await user.click(screen.getByRole('button', { name: 'Try again' }));
    await accept(await nextRequest());
    expect(book.title).toBe('Roads!');
    expect(screen.queryByText('Not saved')).toBeNull();
  });

  it('rolls back a relationship that was set by its id', async () => {
    const { user, book, nextRequest } = setUp();

    await pickOption(user, 'Author', 'Ann');
    expect(book.authorId).toBe('7');

    await refuse(await nextRequest());
    expect(book.hasDirtyAttributesOrRelationships).toBe(false);
  });

  it('saves what was typed when its panel closes, and still reports a refusal', async () => {
    const { app, user, book, unmount, nextRequest } = setUp();
    const report = vi.spyOn(app.use(FailureReporter), 'report').mockReturnValue();

    await user.type(screen.getByLabelText('Title'), '!');
    unmount();

    const request = await nextRequest();
    expect(request.body).toMatchObject({ data: { attributes: { title: 'Roads!' } } });

    await refuse(request);
    expect(book.title).toBe('Roads');
    expect(report).toHaveBeenCalledOnce();
  });

  it('replaces what a colleague has entered since its panel closed only once the user knows of that', async () => {
    const { app, user, book, store, unmount, nextRequest } = setUp();
    const notice = () => app.use(FlashMessages).queue.at(-1);

    await user.type(screen.getByLabelText('Title'), '!');
    unmount();
    const request = await nextRequest();
    await act(() => request.respond({ errors: [{ status: '500', detail: 'Out of order' }] }, 500));
    // The save reads whether the server has the title all the same.
    await accept(await nextRequest(), bookData({ title: 'Roads' }));
    await waitFor(() => expect(notice()?.message).toBe('Out of order'));

    act(() => void store.push(bookData({ title: 'Theirs' })));
    notice()?.options.action?.();
    await waitFor(() => expect(notice()?.message).toContain('“Theirs”'));
    expect(book.title).toBe('Theirs');

    notice()?.options.action?.();
    expect((await nextRequest()).body).toMatchObject(bookData({ title: 'Roads!' }));
  });

  it('gives a draft to the record that it was typed for', async () => {
    const { user, show, bookWith, nextRequest } = setUp();

    await user.type(screen.getByLabelText('Title'), '!');
    show(<BookSettings book={bookWith('2')} />);

    expect((await nextRequest()).body).toMatchObject({ data: { id: '1', attributes: { title: 'Roads!' } } });
    expect(screen.getByLabelText('Title')).toHaveValue('Roads');
  });
});

it('leaves no record behind when a form with its own values is refused', async () => {
  const NewBook = observer(function NewBook() {
    const form = useForm({
      model: useFormValues({ title: 'Bridges' }),
      isNew: true,
      submit: (values) => saveValues(store.create('book'), values),
    });

    return (
      <Form form={form}>
        <TextInput {...form.field('title')} />
      </Form>
    );
  });
  const { user, store, book, nextRequest } = setUp(() => <NewBook />);

  await user.type(screen.getByLabelText('Title'), '!{Enter}');
  await refuse(await nextRequest());

  expect(screen.getByRole('alert')).toHaveTextContent('is taken');
  expect(screen.getByLabelText('Title')).toHaveValue('Bridges!');
  expect(store.peekAll('book')).toEqual([book]);
});

describe('editing in place', () => {
  it('says so when it is not allowed', async () => {
    const { user } = renderKit(
      <InlineEditToggle label="Gate" display="North" isDisabled>
        {() => 'Editor'}
      </InlineEditToggle>,
    );

    await user.click(screen.getByText('North'));
    expect(screen.getAllByText('Not editable')).not.toEqual([]);
    expect(screen.queryByText('Editor')).toBeNull();
  });

  it('puts the cursor in the text, not on the first button of its toolbar', async () => {
    const { user } = renderKit(
      <InlineEditToggle label="Note" display="Wet subgrade">
        {() => <MarkdownEditor label="Note" value="" onChange={() => {}} />}
      </InlineEditToggle>,
    );

    await user.click(screen.getByText('Wet subgrade'));
    expect(screen.getByRole('textbox', { name: 'Note' })).toHaveFocus();
  });

  it("replaces a text that only its save has found to be a colleague's at the second try", async () => {
    const Editor = observer(function Editor({ book }: { book: Book }) {
      return (
        <InlineEditor label="Title" value={book.title} save={(title) => saveValues(book, { title })}>
          {(field) => <MarkdownEditor {...field} />}
        </InlineEditor>
      );
    });
    const { user, book, store, nextRequest } = setUp((shown) => <Editor book={shown} />, {
      readsBeforeSaves: true,
    });
    const theirs = bookData({ title: 'Their\ntext' });
    act(() => void store.push(bookData({ title: 'Our\ntext' })));

    await user.click(screen.getByText(/Our/));
    await user.type(screen.getByRole('textbox'), '!');
    await user.click(screen.getByRole('button', { name: 'Save' }));
    await accept(await nextRequest(), theirs);
    await screen.findByText(/Somebody else has changed this/);
    expect(book.title).toBe('Their\ntext');

    await user.click(screen.getByRole('button', { name: 'Save' }));
    await accept(await nextRequest(), theirs);
    expect((await nextRequest()).body).toMatchObject(bookData({ title: 'Our\ntext!' }));
  });

  it.each([
    ['taken', accept, 120, 0],
    ['refused', refuse, 12, 1],
  ])(
    'reads an attribute by its dashed key, and again after a save that was %s',
    async (_, respond, held, editors) => {
      const onSave = vi.fn();
      const { user, nextRequest } = setUp(() => (
        <InlineAttributeEditor<number> modelName="book" id="1" attribute="pageCount" onSave={onSave}>
          {(field) => <NumberInput {...field} />}
        </InlineAttributeEditor>
      ));

      const read = await nextRequest();
      expect(read.line).toContain('/v1/books/1?fields[books]=page-count');
      await accept(read, bookData({ 'page-count': 12 }));

      await user.click(screen.getByText('12'));
      await user.type(screen.getByRole('textbox'), '0{Enter}');

      // The record is loaded already, so the save need not wait for the second request.
      const [check, refresh] = [await nextRequest(), await nextRequest()];
      await accept(check, bookData({ 'page-count': 12 }));
      const save = await nextRequest();
      expect(save.body).toMatchObject({ data: { attributes: { 'page-count': 120 } } });
      await respond(save);
      await accept(refresh, bookData({}));
      await accept(await nextRequest(), bookData({ 'page-count': held }));

      expect(onSave.mock.calls).toEqual([[held]]);
      expect(screen.queryAllByRole('textbox')).toHaveLength(editors);
      expect(screen.queryAllByText(held)).toHaveLength(1 - editors);
    },
  );

  it('replaces an attribute that a colleague has changed since it was read only once the user knows of that', async () => {
    const { user, requests, nextRequest } = setUp(() => (
      <InlineAttributeEditor<number> modelName="book" id="1" attribute="pageCount">
        {(field) => <NumberInput {...field} />}
      </InlineAttributeEditor>
    ));
    const theirs = bookData({ 'page-count': 15 });
    await accept(await nextRequest(), bookData({ 'page-count': 12 }));

    await user.click(screen.getByText('12'));
    await user.type(screen.getByRole('textbox'), '0{Enter}');
    await accept(await nextRequest(), theirs);
    await screen.findByText(/Somebody else has changed this meanwhile.*“15”/);
    expect(requests.filter(({ line }) => line.startsWith('PATCH'))).toEqual([]);

    requests.length = 0;
    await user.click(screen.getByRole('button', { name: 'Save' }));
    await accept(await nextRequest(), theirs);
    await waitFor(() =>
      expect(requests.find(({ line }) => line.startsWith('PATCH'))?.body).toMatchObject(
        bookData({ 'page-count': 120 }),
      ),
    );
  });
});
