import { AppContext } from '@core/services/use-service';
import { act, render, screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { press } from '@testing/press';
import { scriptedStore } from '@testing/scripted-store';
import { expect, test, vi } from 'vitest';
import { DeleteBtn } from './delete-btn';

function authorWithAllWorks(id: string) {
  const [book, biography] = [
    { type: 'books', id },
    { type: 'biographies', id },
  ];

  return {
    data: { type: 'authors', id, relationships: { books: { data: [book] }, biography: { data: biography } } },
    included: [book, biography].map((resource) => ({ ...resource, attributes: {} })),
  };
}

function setUp() {
  const { app, store, requests, nextRequest } = scriptedStore();
  for (const id of ['1', '2']) store.push(authorWithAllWorks(id), 'author');

  const authors = [...store.peekAll('author')];
  for (const author of authors) Object.assign(author, { dependentDestroy: ['books'] });

  const afterDestroy = vi.fn();
  const { unmount } = render(
    <AppContext value={app}>
      <DeleteBtn model={authors} deleteRelationships={['biography']} afterDestroy={afterDestroy} />
    </AppContext>,
  );

  /** Responds to the only open request, and returns which request it was. */
  const respond = (body?: unknown, status = 200) =>
    act(async () => {
      const request = await nextRequest();
      expect(requests).toEqual([]);
      await request.respond(body, status);

      return request.line.replace('DELETE https://server.test/v1/', '');
    });

  press('Delete Author');
  press('Confirm Delete');

  return { app, authors, afterDestroy, respond, unmount };
}

test('deletes dependents first, one at a time, and says so even when its row has gone', async () => {
  const { authors, afterDestroy, respond, unmount } = setUp();

  const paths = [await respond()];
  unmount();
  while (paths.length < 6) paths.push(await respond());
  expect(paths).toEqual(['books/1', 'biographies/1', 'authors/1', 'books/2', 'biographies/2', 'authors/2']);
  await waitFor(() => expect(afterDestroy).toHaveBeenCalledExactlyOnceWith(authors));
});

test('stops at a refusal, which is shown, and another try deletes only what is left', async () => {
  const { app, authors, afterDestroy, respond } = setUp();

  for (const path of ['books/1', 'biographies/1', 'authors/1']) expect(await respond()).toBe(path);
  await respond({ errors: [{ status: '422', detail: 'The book is lent' }] }, 422);
  expect(await screen.findByRole('button', { name: 'Delete Author' })).toBeVisible();
  expect(flashTexts(app)).toEqual(['The book is lent']);
  expect(afterDestroy).not.toHaveBeenCalled();

  press('Delete Author');
  press('Confirm Delete');
  for (const path of ['books/2', 'biographies/2', 'authors/2']) expect(await respond()).toBe(path);
  await waitFor(() => expect(afterDestroy).toHaveBeenCalledExactlyOnceWith(authors));
});
